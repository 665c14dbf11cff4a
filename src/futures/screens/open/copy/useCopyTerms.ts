import { useState } from 'react';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { maxLeverageWith } from '@/futures/open/investmentSource';
import { usePositionLimit } from '@/futures/open/oneClick/usePositionLimit';
import { useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Bonus } from './copyRules';
import { useCopySource } from './useCopySource';

interface Options {
  symbol: ExchangeSymbol;
  /** The shared position. */
  order: OneClickOrder;
  /** The bonus that the user selected before opening the copy form. */
  selectedBonus?: Bonus;
}

/** What pays for a copied position, and its leverage. A bonus allows less leverage than the user's own funds. */
export const useCopyTerms = ({ symbol, order, selectedBonus }: Options) => {
  const { base, quote } = order;
  const { maxLeverage: maxOfPair } = useLeverageConfigRow(symbol.symbol);
  const [selectedLeverage, selectLeverage] = useState(Number(order.leverage) || 1);
  // The minimum investment decides whether a bonus pays by default. So it is loaded before that is known, for the leverage without
  // a bonus.
  const leverageWithoutBonus = Math.min(selectedLeverage, maxOfPair);
  const limit = usePositionLimit({ base, quote, leverage: leverageWithoutBonus }).value;
  const sources = useCopySource({ symbol, selectedBonus, minInvest: limit?.min_invest });
  const maxLeverage = maxLeverageWith(sources.source, maxOfPair);
  return {
    ...sources,
    leverage: Math.min(selectedLeverage, maxLeverage),
    maxLeverage,
    selectLeverage,
    /** Maximum investment; undefined while loading. */
    investMax: limit?.max_invest,
  };
};
