import { navigate } from '@/base/route/navigation';
import type { BotKind } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import { formTermsOf } from '@/bot/create/formTerms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { presetGrids } from './readyMade/kind';

interface FormWithPair {
  kind: BotKind;
  /** Parameters of the form's page. */
  params: CreateBotParams;
  currentPair: ExchangeSymbol;
  selectPair: (pair: ExchangeSymbol) => void;
}

/** Opens the page on which the user selects another pair for a new bot. */
export const openPairPicker = ({ kind, params, currentPair, selectPair }: FormWithPair) => {
  // Set by the page that opened the form, for grids that trade on-chain coins only.
  const isOnChainForm = params.botParams?.isSnarlow;
  if (isOnChainForm) {
    navigate('OnChainSymbolPicker', { onSymbolPickResult: selectPair });
    return;
  }
  if (kind.pair === 'coinMargined') {
    navigate('CoinMarginSymbolPicker', { onSymbolPickResult: selectPair });
    return;
  }
  const isPaidByBonus = kind.key === presetGrids.bonus;
  navigate('symbolPicker', {
    pickFutures: currentPair.symbolType === ExchangeSymbolType.future_perpetual,
    enableMaxLeverage: true,
    ignoreCoinMargin: kind.pair !== 'anyFutures',
    // The picker offers tokens of US stocks to some forms, which it recognizes by this name.
    from: isPaidByBonus ? 'BOT_BONUS_AI_SELECTOR' : formTermsOf(kind.type).picker,
    onSymbolPickResult: selectPair,
  });
};
