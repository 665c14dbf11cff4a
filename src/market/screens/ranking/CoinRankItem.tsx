import { usePageActive } from '@/base/activity/usePageActive';
import { usePriceText, useValueText } from '@/base/currency/shownValue';
import type { CoinCap } from '@/market/ranking/coinCapRequests';
import { useLiveCoinCap } from '@/market/ranking/useLiveCoinCap';
import { RankingRow } from './RankingRow';

interface Props {
  item: CoinCap;
  /** Market capitalization of all coins. Undefined while loading. */
  total?: number;
}

/** Row of a coin in the ranking by market capitalization. */
export const CoinRankItem = ({ item, total }: Props) => {
  const valueText = useValueText();
  const priceText = usePriceText();
  const { coin, market_cap, price, change_24h } = useLiveCoinCap(item, usePageActive());
  return (
    <RankingRow
      coin={coin}
      detail={valueText(market_cap, { short: true })}
      share={total ? Number(market_cap ?? 0) / total : 0}
      price={priceText(price)}
      change={Number(change_24h ?? Number.NaN)}
      pairKey={`${coin}/USDT`}
    />
  );
};
