import { useState } from 'react';
import { useTranslators } from '@/base/texts/numbers';
import { SupportProfitDay } from '../../records/profitLine';
import {
  ArbitrageProfitLineType,
  coinOfLine,
  useArbitrageHistoryProfit,
  useArbitrageWallet,
} from '../../overview/arbitrage';
import { ProfitGraphCard } from '../../views/ProfitGraphCard';

const { FSA, CM_FSA } = ArbitrageProfitLineType;
const types = [FSA, CM_FSA] as const;

/** What the user's arbitrage bots have brought from day to day, by the coin in which they are paid. */
export const ArbitrageHistoryProfit = () => {
  const { $st, $num } = useTranslators();
  const [days, setDays] = useState(SupportProfitDay.day30);
  const [type, setType] = useState<ArbitrageProfitLineType>(FSA);
  const { data: points, isFetching, refetch } = useArbitrageHistoryProfit(days, type);
  const { data: wallet } = useArbitrageWallet(type);
  return (
    <ProfitGraphCard
      title={$st('earn_overview_bots_profit')}
      note={
        wallet &&
        $st('earn_overview_wallet', {
          invested: $num(wallet.investment, { precision: 2, coin: 'USDT' }),
          today: $num(wallet.dayProfit, { precision: 8, sign: 'always', coin: coinOfLine[type] }),
        })
      }
      coins={types.map((one) => coinOfLine[one])}
      coin={coinOfLine[type]}
      onCoin={(coin) => setType(types.find((one) => coinOfLine[one] === coin) ?? FSA)}
      onDays={setDays}
      {...{ days, points, isFetching, refetch }}
    />
  );
};
