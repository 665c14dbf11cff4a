import { useEffect, useState } from 'react';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { propTradingStage } from './propTradingStage';

/** From this loss on, in percent of the stage's money, each further percent is reported. */
const firstReported = 4;

interface Stage {
  funds?: string;
  profit?: string;
}

/** Whole figures, as reports tell them. A stage that has just begun has no result yet. */
const lossOf = ({ funds, profit }: Stage) => {
  const [money, result] = [new SafeDecimal(orNaN(funds)), new SafeDecimal(profit ?? 0)];
  const loss = result.isNegative() ? result.abs().floor() : new SafeDecimal(0);
  const percent = money.greaterThan(0) ? loss.div(money).times(100).floor().toNumber() : 0;
  return { percent, total_trade_loss: loss.toNumber(), total_funds: money.toNumber() };
};

/** Tells a loss once for each whole percent that it reaches, also on its way back. One that has become small is told anew. */
export const createLossSteps = (
  report: (figures: { total_trade_loss: number; total_funds: number }) => void,
) => {
  let told: number | undefined;
  return (stage: Stage) => {
    const { percent, ...figures } = lossOf(stage);
    if (percent >= firstReported) {
      if (percent !== told) report(figures);
      told = percent;
    } else if (percent > 0) told = undefined;
  };
};

/** Reports how much of a stage's money is lost, while the list of its positions stands there. */
export const usePropTradingMonitor = (isActive: boolean) => {
  const { data } = useQuery({ ...propTradingStage, enabled: isActive, pollEvery: 10_000 });
  const [tell] = useState(() =>
    createLossSteps((figures) => getTradeDependencyInstance().report('prop_trading_trade_show', figures)),
  );
  const { funds, profit } = data ?? {};
  useEffect(() => tell({ funds, profit }), [tell, funds, profit]);
};
