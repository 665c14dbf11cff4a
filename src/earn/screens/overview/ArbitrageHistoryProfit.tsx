/*
 * Charts the daily profit of the arbitrage bots for a selected period and payout coin, with a note
 * on the sums behind it. Both selections are local state: `ProfitGraphCard` reports a new one
 * through `onDays` or `onCoin`, and the next render passes it to the hooks that supply the points
 * and the day's profit.
 */
import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import {
  investmentOfBotsPayingIn,
  payoutCoinsOf,
  useArbitrageWallet,
  useArbitrageHistoryProfit,
} from '@/earn/overview/arbitrage';
import type { ArbitrageBot } from '@/earn/overview/property';
import { SupportProfitDay } from '@/earn/records/profitLine';
import { ProfitGraphCard } from '@/earn/views/ProfitGraphCard';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { balanceFormat, gainRounding } from '@/network/number/moneyFormat';

/** Chart of the daily profit of the user's arbitrage bots, by the coin in which it is paid. Investments are always in USDT. */
export const ArbitrageHistoryProfit = ({ orders }: { orders?: readonly ArbitrageBot[] }) => {
  const st = useStr();
  const num = useNum();
  const [days, setDays] = useState(SupportProfitDay.day30);
  const [coin, setCoin] = useState('USDT');
  const { data: points, isLoading, error, refetch } = useArbitrageHistoryProfit(days, coin);
  // The empty object allows destructuring before the data has loaded, and leaves `dayProfit`
  // undefined.
  const { dayProfit } = useArbitrageWallet(coin).data ?? {};
  // Undefined as long as `orders` is. The note needs both amounts, so it's left out until the bots
  // and the wallet are known.
  const investment = orders && investmentOfBotsPayingIn(coin, orders);
  const name = SymbolDataProvider.getCoinDisplay(coin);
  return (
    <ProfitGraphCard
      title={st('earn_overview_bots_profit')}
      note={
        investment === undefined || dayProfit === undefined
          ? undefined
          : st('earn_overview_paid_in', {
              coin: name,
              invested: num(investment, { ...balanceFormat(investment, 'USDT'), coin: 'USDT' }),
              today: num(dayProfit, {
                ...balanceFormat(dayProfit, coin),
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
