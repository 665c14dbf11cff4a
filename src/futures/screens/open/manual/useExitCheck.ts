import { useStr } from '@/base/texts/translate';
import type { CheckWarning } from '@/change/checks';
import { AlertOb } from '@/component/alert/AlertOb';
import type { Exit } from '@/futures/exits/exit';
import { exitPriceProblemOf, type ExitProblem } from '@/futures/exits/exitProblems';
import { exitPriceOf, toPriceExit } from '@/futures/exits/exitValues';
import type { useOrderPositionToExitAt } from '@/futures/exits/manualPositionToExit';
import type { PositionToExit } from '@/futures/exits/PositionToExit';
import type { fetchCurrentPrices } from '@/futures/open/sharedPrices';

type Problems = readonly (ExitProblem | undefined)[];

/** Throws the first problem that blocks the order. "LIQUIDATED", a stop-loss beyond the liquidation price, is only a warning. */
const throwFirstProblem = (problems: Problems) => {
  const blocking = problems.find((problem) => problem && problem.code !== 'LIQUIDATED');
  if (blocking) throw blocking;
};

interface Options {
  exitsToSet: readonly Exit[];
  /** Problems that the form displays. */
  problems: Problems;
  /** The position that the order will open, at the prices that the form displays. */
  positionToExit: PositionToExit;
  /** Returns the same position at other prices. */
  positionToExitAt: ReturnType<typeof useOrderPositionToExitAt>;
}

/**
 * Returns the check of the exits that runs before an order is sent, with current prices. It throws if an exit is invalid. A
 * stop-loss beyond the liquidation price only causes a warning.
 */
export const useExitCheck = ({ exitsToSet, problems, positionToExit, positionToExitAt }: Options) => {
  const st = useStr();
  const confirmNearLiquidation = () =>
    AlertOb({
      title: st('futures_sl_liquid_price_warning_title'),
      content: st('futures_sl_liquid_price_warning_content'),
      cancelText: st('futures_sl_liquid_price_warning_cancel'),
      okText: st('futures_sl_liquid_price_warning_continue'),
    });
  /**
   * Checks the exits against the current market price. Their quantity follows the order, which buys fewer coins for its money
   * if the price has risen.
   */
  const findCurrentProblems = async (currentPrices: ReturnType<typeof fetchCurrentPrices>) => {
    const { curPrice, markPrice } = await currentPrices;
    const latest = curPrice === undefined ? undefined : String(curPrice);
    const currentPositionToExit = positionToExitAt({ latest, mark: markPrice });
    // Exits entered as a return or an amount keep the closing price that the form displays.
    return exitsToSet.map((exit) =>
      exitPriceProblemOf(toPriceExit(exit, positionToExit), currentPositionToExit),
    );
  };
  return async (
    _order: unknown,
    prices: ReturnType<typeof fetchCurrentPrices>,
  ): Promise<CheckWarning | void> => {
    throwFirstProblem(problems);
    if (!exitsToSet.length) return undefined;
    // Without a price the exit couldn't be set, and the position would have no stop-loss.
    const haveAllPrices = exitsToSet.every((exit) => Number(exitPriceOf(exit, positionToExit)) > 0);
    if (!haveAllPrices) throw { code: 'MISSING', message: st('tpsl_price_missing') };
    const currentProblems = await findCurrentProblems(prices);
    throwFirstProblem(currentProblems);
    const hasWarning = [...problems, ...currentProblems].some(Boolean);
    return hasWarning ? { about: 'nearLiquidation', ask: confirmNearLiquidation } : undefined;
  };
};
