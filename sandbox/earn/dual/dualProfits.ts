// Simulates the profit chart of dual investments.

import { utcDayStart } from '../../core/clock';
import type { Service } from '../../core/service';
import { day } from '../../core/spans';
import { type Holding, recordOf } from '../../exchange/bots/bot';
import { divide, formatMoney, type Money, money, multiply, parseMoney } from '../../exchange/money';
import { authenticatedRoute, type RequestContext } from '../../exchange/services/authenticatedRoute';
import { jsonObjectsIn } from '../../market/wire';
import { dualAutoBot } from './auto/dualAutoKind';
import { dualInvestment } from './dualKind';

/** Interest of a bot's rounds. In its list of trades, `close` is the end of a round, and `income` its interest. */
const profitsOfBot = ({ bot }: Holding) => {
  const { list }: { list?: unknown } = bot.lists?.trades?.({}) ?? {};
  return jsonObjectsIn(list).flatMap(({ type, coin, time, income }) => {
    const amount = type === 'close' ? parseMoney(income) : undefined;
    return amount === undefined ? [] : [{ coin: String(coin), time: Number(time), amount }];
  });
};

/** Interest of each dual investment that has ended, including those of bots. */
export const dualProfitsOf = ({
  exchange: { holdings, events },
  userId,
}: Pick<RequestContext, 'exchange' | 'userId'>) =>
  holdings.of(userId).flatMap((holding) => {
    if (holding.kind === dualAutoBot) return profitsOfBot(holding);
    if (holding.kind !== dualInvestment) return [];
    const order = recordOf(holding);
    const time = Number(order.expire_time);
    // Investments that were redeemed early earn no interest.
    if (time > events.now() || order.redeem_state) return [];
    // The interest rate. Despite its name, it is the same for both sides.
    const rate = parseMoney(order.base_settle_ratio) ?? 0n;
    return ['base', 'currency'].flatMap((side) => {
      // Includes the interest.
      const payout = parseMoney(order[`${side}_settlement`]) ?? 0n;
      return payout
        ? [{ coin: String(order[side]), time, amount: divide(multiply(payout, rate), money(1) + rate) }]
        : [];
    });
  });

/** Interest by coin and day. */
const dualLine = (context: RequestContext) => {
  // `interval` is a number of days, such as "7day".
  const days = parseInt(context.query.interval ?? '', 10) || 7;
  const firstDay = utcDayStart(context.exchange.events.now()) - (days - 1) * day;
  const pointsByCoin = new Map<string, Map<number, Money>>();
  for (const { coin, time, amount } of dualProfitsOf(context)) {
    if (time < firstDay) continue;
    const points =
      pointsByCoin.get(coin) ??
      new Map(Array.from({ length: days }, (_, index) => [firstDay + index * day, 0n]));
    pointsByCoin.set(coin, points);
    points.set(utcDayStart(time), (points.get(utcDayStart(time)) ?? 0n) + amount);
  }
  return {
    list: Object.fromEntries(
      [...pointsByCoin].map(([coin, points]) => [
        coin,
        [...points].map(([timestamp, amount]) => ({ timestamp, amount: formatMoney(amount) })),
      ]),
    ),
  };
};

export const profitLineService: Service = {
  hosts: ['FMHost'],
  register: (app, world) => {
    app.get('/dual/profit_line/', authenticatedRoute(world, dualLine));
  },
};
