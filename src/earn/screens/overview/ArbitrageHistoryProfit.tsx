import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { payoutCoinsOf, useArbitrageHistoryProfit, useArbitrageWallet } from '@/earn/overview/arbitrage';
import type { ArbitrageOrder } from '@/earn/overview/property';
import { SupportProfitDay } from '@/earn/records/profitLine';
import { ProfitGraphCard } from '@/earn/views/ProfitGraphCard';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { balanceFormat, gainRounding } from '@/network/number/moneyFormat';

/** Chart of the daily profit of the user's arbitrage bots, by the coin in which it is paid. Investments are always in USDT. */
export const ArbitrageHistoryProfit = ({ orders }: { orders?: readonly ArbitrageOrder[] }) => {
  const st = useStr();
  const num = useNum();
  const [days, setDays] = useState(SupportProfitDay.day30);
  const [coin, setCoin] = useState('USDT');
  const { data: points, isLoading, error, refetch } = useArbitrageHistoryProfit(days, coin);
  const { data: wallet } = useArbitrageWallet(coin);
  const name = SymbolDataProvider.getCoinDisplay(coin);
  return (
    <ProfitGraphCard
      title={st('earn_overview_bots_profit')}
      note={
        wallet &&
        st('earn_overview_paid_in', {
          coin: name,
          invested: num(wallet.investment, { ...balanceFormat(wallet.investment, 'USDT'), coin: 'USDT' }),
          today: num(wallet.dayProfit, {
            ...balanceFormat(wallet.dayProfit, coin),
            ...gainRounding,
            coin: name,
          }),
        })
      }
      coins={payoutCoinsOf(orders)}
      coin={coin}
      onCoin={setCoin}
      onDays={setDays}
      {...{ days, points, isLoading, error, refetch }}
    />
  );
};
