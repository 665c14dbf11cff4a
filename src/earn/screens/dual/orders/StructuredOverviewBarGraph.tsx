/*
 * Gets the daily profits of all coins for the selected period and hands the series of one coin to
 * the chart card. Period and coin are kept here, and tapping a day opens a sheet with that day's
 * profits.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useStructuredHistoryProfit } from '@/earn/dual/orders/dailyProfit';
import { SupportProfitDay } from '@/earn/records/profitLine';
import { ProfitGraphCard } from '@/earn/views/ProfitGraphCard';

/** Chart of the daily profit of dual investments, for one coin at a time. */
export const StructuredOverviewBarGraph = () => {
  const st = useStr();
  const [days, setDays] = useState(SupportProfitDay.day30);
  const { data: profitsByCoin, isLoading, error, refetch } = useStructuredHistoryProfit(days);
  const [chosenCoin, setCoin] = useState<string>();
  const coins = [...(profitsByCoin?.keys() ?? [])];
  // A chosen coin counts only while the loaded data contains it. If the user chose BTC and another
  // period has only ETH, ETH is shown, but the choice is kept and BTC returns with its data.
  const coin = coins.find((candidate) => candidate === chosenCoin) ?? coins[0];
  /** Shows the profits of a day in all coins, not only in the selected one. */
  const showDay = (timestamp: number) => {
    const rows = [...(profitsByCoin ?? [])].flatMap(([name, series]) => {
      const amount = series.find((point) => point.timestamp === timestamp)?.pnl;
      return amount === undefined || amount === 0 ? [] : [{ coin: name, amount }];
    });
    // Days without a profit or loss in any coin leave no rows, so tapping them does nothing.
    if (rows.length)
      openLazySheet(() => import('./StructuredOverviewProfitDetailSheet'), { timestamp, rows });
  };
  return (
    <ProfitGraphCard
      title={st('structured_profit_title')}
      note={st('structured_profit_counts')}
      {...{ coins, coin, days, isLoading, error, refetch, showDay }}
      points={profitsByCoin && (coin === undefined ? [] : profitsByCoin.get(coin))}
      onCoin={setCoin}
      onDays={setDays}
    />
  );
};
