import { useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { GotoSignPage } from '@/account/state/signNavigation';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import { CheckBox } from '@/component/choice/CheckBox';
import { TipButton } from '@/component/form/TipButton';
import { ParamsList } from '@/component/row/ParamsList';
import { useTradingPreferences } from '@/market/meme/tradingPreferences';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import {
  DeclarationConfirmCommonKey,
  useInnovativeSymbolDeclarationConfirm,
} from '@/market/views/declaration/useInnovativeSymbolDeclarationConfirm';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { type QuickTrade, submitQuickTrade } from './submitQuickTrade';
import { useTradeEstimates } from './tradeEstimates';
import { useSpotTradeConfirmSheet } from './useSpotTradeConfirmSheet';

interface Props {
  trade: Omit<QuickTrade, 'isDoubleSell'>;
  /** Balance of the coin that the user pays with; `undefined` while loading. */
  available?: number;
  isSignedIn: boolean;
  /** While false, the estimate isn't updated with the order book. */
  isActive: boolean;
  /** Called if the user prefers a limit order. */
  onLimit: () => void;
  /** Clears the form, also after an unknown outcome. */
  onSent: () => void;
}

/** Rows of the confirmation sheet, updated with the price. */
const useSheetRows = ({ isDoubleSell, ...trade }: QuickTrade, isActive: boolean) => {
  const st = useStr();
  const num = useNum();
  const { symbol, side, amount } = trade;
  const isBuy = side === 'BUY';
  const terms = useTradeEstimates(trade, isActive);
  return [
    {
      leftText: st(isBuy ? 'meme_pay' : 'meme_give'),
      rightText: num(amount, { coin: isBuy ? symbol.quoteDisplay : symbol.baseDisplay }),
    },
    ...terms,
    ...(isDoubleSell
      ? [{ leftText: st('meme_double_sell_after'), rightText: st('meme_double_sell_price') }]
      : []),
  ];
};

/** Live estimate and button of the quick trade. A component of its own, so that price updates don't render the fields. */
export const QuickTradeFooter = ({ trade, available, isSignedIn, isActive, ...events }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { createOrderVerify } = useCreateOrderCheck();
  // Asks the user to confirm the risks, once, before pairs of the innovation zone are traded.
  const mayTrade = useInnovativeSymbolDeclarationConfirm(DeclarationConfirmCommonKey);
  const { value: preferences, setValue: setPreferences } = useTradingPreferences();
  const { symbol, side } = trade;
  const isBusy = useBusy(spotFormLockKey(symbol.symbol));
  const isBuy = side === 'BUY';
  // Offers the bought coins at twice their price afterwards.
  const isDoubleSell = isBuy && preferences.isDoubleSell;
  const terms = useTradeEstimates(trade, isActive);
  const latest = useDisplayedTicker(symbol)?.latest;
  // The price changes while the confirmation is open. `submitQuickTrade` reads this ref afterwards, to get the last displayed one.
  const displayedPrice = useRef(latest);
  useLayoutEffect(() => {
    displayedPrice.current = latest;
  });
  const currentTrade: QuickTrade = { ...trade, isDoubleSell };
  // The user can change the form before the sheet opens, which still describes the trade at the tap.
  const [submittedTrade, setSubmittedTrade] = useState(currentTrade);
  // The sheet is only open while the form is busy.
  const sheetRows = useSheetRows(submittedTrade, isActive && isBusy);
  // Quick trades are only offered for meme coins. Their sheet shows live rows and names the risks.
  const isMeme = true;
  const { present } = useSpotTradeConfirmSheet(
    { data: sheetRows, tradeType: side, symbolInfo: symbol },
    isMeme,
  );
  const submit = () => {
    setSubmittedTrade(currentTrade);
    return submitQuickTrade(currentTrade, {
      available,
      askUserToVerify: createOrderVerify,
      mayTrade,
      // If the form shows no price yet, the sheet is the first to show it.
      confirm: preferences.enableSecondCheck || !latest ? present : undefined,
      displayedPrice: () => displayedPrice.current,
      onLimit: events.onLimit,
      clearForm: events.onSent,
    });
  };
  return (
    <>
      <ParamsList data={terms.map(({ leftText, rightText }) => ({ title: leftText, value: rightText }))} />
      {isBuy && (
        <View style={style.later}>
          <CheckBox
            label={st('meme_double_sell')}
            checked={preferences.isDoubleSell}
            onPress={(isOn) => setPreferences({ ...preferences, isDoubleSell: isOn })}
          />
          <TipButton about={st('meme_double_sell')} tip={st('meme_double_sell_about')} />
        </View>
      )}
      <CheckBox
        label={st('meme_ask_first')}
        checked={preferences.enableSecondCheck}
        onPress={(isOn) => setPreferences({ ...preferences, enableSecondCheck: isOn })}
      />
      {isSignedIn ? (
        <VButton
          block
          type={VButtonType.primary}
          loading={isBusy}
          text={st(isBuy ? 'meme_confirm_buy' : 'meme_confirm_sell', { coin: symbol.baseDisplay })}
          onPress={() => void submit()}
          style={isBuy ? style.buy : style.sell}
        />
      ) : (
        <VButton
          block
          type={VButtonType.primary}
          text={st('spot_order_sign_in')}
          onPress={() => GotoSignPage()}
        />
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  later: { minHeight: 20, flexDirection: 'row', alignItems: 'center' },
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
}));
