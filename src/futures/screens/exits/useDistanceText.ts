import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { Exit } from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';
import { exitPriceOf } from '@/futures/exits/exitValues';
import type { PositionToExit } from '@/futures/exits/PositionToExit';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Returns a function that describes how far an exit is from the current price, in percent. Undefined for trailing exits, and
 * while a price is unknown.
 */
export const useDistanceText = () => {
  const st = useStr();
  const num = useNum();
  return (exit: Exit, positionToExit: PositionToExit): string | undefined => {
    if (exitUnits[exit.by].isTrailing) return undefined;
    const price = Number(exitPriceOf(exit, positionToExit));
    const { latest } = positionToExit;
    const arePricesKnown = price > 0 && Number(latest) > 0;
    if (latest === undefined || !arePricesKnown) return undefined;
    const distance = new SafeDecimal(price).div(latest).minus(1);
    return st('trigger_distance', {
      percent: num(distance, { style: 'percent', precision: 2, sign: 'always' }),
    });
  };
};
