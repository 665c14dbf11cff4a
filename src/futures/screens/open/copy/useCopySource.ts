import { useState } from 'react';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { canPayFor, type InvestmentSource, ownBalance } from '@/futures/open/investmentSource';
import { useInvestmentSource } from '@/futures/open/useInvestmentSource';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useQuery } from '@/network/query/useQuery';
import { type Bonus, defaultSourceOf, isBonus } from './copyRules';

/** Whether a bonus is in use by an open position; undefined while loading, false if the request fails. */
const useIsBonusInUse = (): boolean | undefined => {
  const { data, error } = useQuery({ key: ['oneClickStats'], queryFn: OneClickAPI.getStats });
  if (error) return false;
  return data && data.some((row) => Number(row.running_bonus_count) > 0);
};

interface Options {
  symbol: ExchangeSymbol;
  /** The bonus that the user selected before opening the copy form. */
  selectedBonus?: Bonus;
  /** Minimum investment in the pair. Undefined while loading. */
  minInvest?: string;
}

/** What pays for a copied position: the user's own balance, or one of the `offered` bonuses. */
export const useCopySource = ({ symbol, selectedBonus, minInvest }: Options) => {
  const sources = useInvestmentSource(symbol);
  // Bonuses are in dollars and can't pay for coin-margined pairs.
  const bonuses = sources.offered.filter(isBonus).filter((bonus) => canPayFor(bonus, symbol));
  const defaultSource = defaultSourceOf({
    selectedBonus: selectedBonus && canPayFor(selectedBonus, symbol) ? selectedBonus : undefined,
    bonuses: sources.areBonusesKnown ? bonuses : undefined,
    isBonusInUse: useIsBonusInUse(),
    minInvest,
  });
  // The default is applied once, and never replaces a choice of the user.
  const [selectedSource, selectSource] = useState<InvestmentSource>();
  if (!selectedSource && defaultSource) selectSource(defaultSource);
  const offered: InvestmentSource[] = [ownBalance, ...bonuses];
  return { source: selectedSource ?? ownBalance, offered, selectSource };
};
