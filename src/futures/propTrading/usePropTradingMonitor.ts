import { useEffect, useState } from 'react';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { propTradingStage } from './propTradingStage';

/** Losses are reported to analytics from this percentage of the stage's funds on, once per further percent. */
const minReportedPercent = 4;

/** The user's stage of prop trading, in which the exchange provides the funds. */
interface Stage {
  funds?: string;
  profit?: string;
}

/** Loss in whole numbers, as reports need it. A new stage has no profit yet. */
const lossOf = ({ funds, profit }: Stage) => {
  const [totalFunds, result] = [new SafeDecimal(orNaN(funds)), new SafeDecimal(profit ?? 0)];
  const loss = result.isNegative() ? result.abs().floor() : new SafeDecimal(0);
  const percent = totalFunds.greaterThan(0) ? loss.div(totalFunds).times(100).floor().toNumber() : 0;
  return { percent, total_trade_loss: loss.toNumber(), total_funds: totalFunds.toNumber() };
};

/**
 * Returns a function that takes each new profit, and reports losses of at least `minReportedPercent`. Each whole percentage is only
 * reported once in a row: losses of 4.2%, 4.7% and 5.1% lead to two reports.
 */
export const createLossSteps = (
  report: (figures: { total_trade_loss: number; total_funds: number }) => void,
) => {
  let lastReported: number | undefined;
  return (stage: Stage) => {
    const { percent, ...figures } = lossOf(stage);
    if (percent >= minReportedPercent) {
      if (percent !== lastReported) report(figures);
      lastReported = percent;
    } else if (percent > 0) {
      // The loss has become small. If it grows again, the same percentage is reported again. This excludes 0%, which can also mean
      // missing data.
      lastReported = undefined;
    }
  };
};

/** Reports the loss of a stage to analytics while the list of its positions is visible. */
export const usePropTradingMonitor = (isActive: boolean) => {
  const { data } = useQuery({
    ...propTradingStage,
    enabled: isActive,
    // Without a stage, there is no loss to report.
    refetchInterval: (stage) => (stage?.funds ? 10_000 : undefined),
  });
  const [reportLoss] = useState(() =>
    createLossSteps((figures) => getTradeDependencyInstance().report('prop_trading_trade_show', figures)),
  );
  const { funds, profit } = data ?? {};
  useEffect(() => reportLoss({ funds, profit }), [reportLoss, funds, profit]);
};
