import { usePageActive } from '@/base/activity/usePageActive';
import { useTranslators } from '@/base/texts/numbers';
import { dollarDecimals } from '../../views/pair/figures';
import type { CoinCap } from '../../ranking/coinCapRequests';
import { useLiveCoinCap } from '../../ranking/useLiveCoinCap';
import { RankRow } from './RankRow';

interface Props {
  item: CoinCap;
  /** What all coins are worth together, once that is known. */
  total?: number;
}

/** A coin in the order of what all its pieces are worth. */
export const CoinRankItem = ({ item, total }: Props) => {
  const { $num } = useTranslators();
  const { coin, market_cap, price, change_24h } = useLiveCoinCap(item, usePageActive());
  const dollars = Number(price ?? Number.NaN);
  return (
    <RankRow
      coin={coin}
      detail={market_cap === undefined ? '--' : `$${$num(market_cap, { short: true })}`}
      share={total ? Number(market_cap ?? 0) / total : 0}
      price={
        Number.isFinite(dollars)
          ? `$${$num(dollars, { precision: dollarDecimals(dollars), pad: dollars >= 1, subscriptZeros: true })}`
          : '--'
      }
      change={Number(change_24h ?? Number.NaN)}
      pair={`${coin}/USDT`}
    />
  );
};
