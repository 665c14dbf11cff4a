import { type NavigationProp, useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import type { StackParams } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import type { BotKind } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import { displayedPairText } from '@/bot/read/displayedPair';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useIsMarketLoaded, useSymbol, useSymbolInfo } from '@/market/catalogue/useSymbols';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { copiedBotOf } from './kindOfNewBot';
import { usePairOfKind } from './usePairOfKind';

/**
 * Note that the requested pair isn't available. It doesn't say that the pair was delisted: the stored catalogue can also be older
 * than the pair.
 */
const useMissingPairNote = (pair?: { base: string; quote: string }): string | undefined => {
  const st = useStr();
  const isListed = useSymbol(pair?.base, pair?.quote) !== undefined;
  const isMarketLoaded = useIsMarketLoaded(pair?.base);
  if (!pair || isListed || !isMarketLoaded) return undefined;
  // Perpetuals with a margin in USDT have the same display name as coin-margined ones.
  const isCoinMargined = futuresModeOf(pair.base, pair.quote) === GridFuturesMode.coin_m;
  const margin = isCoinMargined ? ` ${st('picker_coin_m')}` : '';
  return st('symbol_maintain_desc_manual_trade', { symbol: `${displayedPairText(pair)}${margin}` });
};

/**
 * Stores the name of the pair, such as "BTC/USDT", in the page's address, from which a reloaded page restores it. Not before the
 * markets have loaded: until then, it can be another pair, which would replace the one to restore.
 */
const useStoredPair = (pairName: string | undefined) => {
  const navigation = useNavigation<NavigationProp<StackParams, 'CreateBotDetails'>>();
  const isListed = useSymbolInfo(pairName) !== undefined;
  useEffect(() => {
    if (isListed) navigation.setParams({ pair: pairName });
  }, [navigation, pairName, isListed]);
};

/**
 * Pair of a new bot: an initial one until the user selects another. Undefined until the markets have loaded. `note`: text if the pair
 * isn't the requested one, as that isn't available.
 */
export const useSelectedPair = (kind: BotKind, params: CreateBotParams) => {
  const [selectedPair, selectPair] = useState<ExchangeSymbol>();
  // The pair of the copied bot, or the one that the page which opened this form has chosen: `meme` for on-chain pairs, `initSymbol`
  // for others.
  const requestedPair = copiedBotOf(params) ?? params.botParams?.meme?.symbolInfo ?? params.initSymbol;
  const initialPair = usePairOfKind(kind, requestedPair, params.pair);
  const pair = selectedPair ?? initialPair;
  useStoredPair(pair?.symbol);
  const missingPairNote = useMissingPairNote(requestedPair);
  return { pair, selectPair, note: selectedPair ? undefined : missingPairNote };
};
