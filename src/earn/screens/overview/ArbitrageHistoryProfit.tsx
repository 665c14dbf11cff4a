import { useState } from 'react';
import { useTranslators } from '@/base/texts/numbers';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinsPaidTo, useArbitrageHistoryProfit, useArbitrageWallet } from '../../overview/arbitrage';
import type { ArbitrageOrder } from '../../overview/property';
import { SupportProfitDay } from '../../records/profitLine';
import { ProfitGraphCard } from '../../views/ProfitGraphCard';

/** What the user's arbitrage bots have brought from day to day, by the coin in which they are paid. */
export const ArbitrageHistoryProfit = ({ orders }: { orders?: readonly ArbitrageOrder[] }) => {
  const { $st, $num } = useTranslators();
  const [days, setDays] = useState(SupportProfitDay.day30);
  const [coin, setCoin] = useState('USDT');
  const { data: points, isFetching, refetch } = useArbitrageHistoryProfit(days, coin);
  const { data: wallet } = useArbitrageWallet(coin);
  return (
    <ProfitGraphCard
      title={$st('earn_overview_bots_profit')}
      note={
        wallet &&
        $st('earn_overview_paid_in', {
          coin: SymbolDataProvider.getCoinDisplay(coin),
          invested: $num(wallet.investment, { precision: 2, coin: 'USDT' }),
          today: $num(wallet.dayProfit, { precision: 8, sign: 'always', coin }),
        })
      }
      coins={coinsPaidTo(orders)}
      coin={coin}
      onCoin={setCoin}
      onDays={setDays}
      {...{ days, points, isFetching, refetch }}
    />
  );
};
