import { isNumber, yearlyOf, yearText } from '@/earn/dual/figures';
import { DualCoinType, DualSettlementStatus } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { DualAutoBotOrder } from './autoTerms';

const { UNSETTLED, SETTLING } = DualSettlementStatus;
const decimalOf = (ratio: string | undefined) => (isNumber(ratio) ? new SafeDecimal(ratio) : undefined);

/**
 * Yearly rates of a bot as texts: `now` is that of the current round, `overall` its average with the rate before. The last round
 * stays the current one until the next begins. Undefined if the server omits the round.
 */
export const ratesOfBot = ({ current_invest: round, auto_static, create_time }: DualAutoBotOrder) => {
  if (!round) return undefined;
  const { dual_type, settlement_state, base_settle_ratio, currency_settle_ratio } = round;
  const ratio = dual_type === DualCoinType.base ? base_settle_ratio : currency_settle_ratio;
  const isRunning = settlement_state === UNSETTLED || settlement_state === SETTLING;
  const currentRate = yearlyOf(decimalOf(ratio), round.create_time, round.expire_time);
  // `rota` is the return until the start of the current round, or until its end if it has ended.
  const previousRate = yearlyOf(
    decimalOf(auto_static?.rota),
    create_time,
    isRunning ? round.create_time : round.expire_time,
  );
  // Earlier losses are left out of the average.
  const averageRate =
    currentRate && previousRate?.greaterThan(0) ? currentRate.plus(previousRate).div(2) : currentRate;
  return { now: yearText(currentRate), overall: yearText(averageRate) };
};
