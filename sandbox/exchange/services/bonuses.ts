import { Refusal } from '../../account/Refusal';
import { demoId } from '../../core/demoAccount';
import type { Service } from '../../core/service';
import type { Item } from '../../market/wire';
import { perWorld } from '../../user/perWorld';
import type { Holding } from '../bots/bot';
import { type Exchange, exchangeOf } from '../exchange';
import { openWithLoan } from '../futures/loan';
import { extraMarginOf, investmentOf } from '../kinds/futuresTerms';
import { type Money, money, textOf } from '../money';
import { pageOf } from '../pages';
import { type Asked, forTrader } from './forTrader';

const lifetime = 30 * 86_400_000;

/** With what a bonus can be used: one-click futures, or a grid with leverage. */
type Use = 'open_futures_lite' | 'copy_future_grid';

/** Money of the exchange with which a user can open one position. */
interface Bonus {
  id: string;
  userId: string;
  use: Use;
  amount: Money;
  description: string;
  endTime: number;
  usedBy?: string;
}

const createBonus = (
  { createId, events }: Exchange,
  given: Pick<Bonus, 'userId' | 'use' | 'description'> & { amount: string },
): Bonus => ({
  ...given,
  id: createId(),
  amount: money(given.amount),
  endTime: events.now() + lifetime,
});

const bonusesIn = perWorld((world) => {
  const exchange = exchangeOf(world);
  const bonus = (use: Use, amount: string, description: string) =>
    createBonus(exchange, { userId: demoId, use, amount, description });
  return [
    bonus('open_futures_lite', '20', 'For your first one-click position'),
    bonus('copy_future_grid', '50', 'For a futures grid'),
  ];
});

/** Gives the user another bonus for a futures grid, and tells its id. */
export const grantBonus = ({ world, exchange, userId }: Asked, amount: string, description: string) => {
  const bonus = createBonus(exchange, { userId, use: 'copy_future_grid', amount, description });
  bonusesIn(world).push(bonus);
  return bonus.id;
};
/** What was opened with a bonus; nothing while it waits for its use. */
export const gridOfBonus = ({ world }: Asked, id: string) =>
  bonusesIn(world).find((bonus) => bonus.id === id)?.usedBy;

const statusOf = ({ exchange }: Asked, { usedBy, endTime }: Bonus) =>
  usedBy ? 'used' : endTime > exchange.events.now() ? 'un_use' : 'expired';

const toWire = (asked: Asked) => (bonus: Bonus) => ({
  bonus_id: bonus.id,
  bonus_amount: textOf(bonus.amount),
  bonus_coin: 'USDT',
  bonus_copywriting: bonus.description,
  support_type: bonus.use,
  status: statusOf(asked, bonus),
  kyc_level: 0,
  expire_time: bonus.endTime,
  hm_order_id: bonus.usedBy ?? '',
});

const ownBonuses = ({ world, userId }: Asked) => bonusesIn(world).filter((bonus) => bonus.userId === userId);

/** The bonus that a request is to be paid with; nothing where it names none. */
export const bonusFor = (asked: Asked, use: Use, { bonus_id }: Item): Bonus | undefined => {
  if (!bonus_id) return undefined;
  const bonus = ownBonuses(asked).find(({ id }) => id === bonus_id);
  if (bonus?.use !== use || statusOf(asked, bonus) !== 'un_use')
    throw new Refusal(-1, 'this bonus can not be used');
  return bonus;
};

/** What leaves the money of a grid where it is. */
const withoutMoney = ['trigger_price', 'pause', 'resume'];

/** Opens a bot with the user's own money, or a futures grid with the bonus that its request names: that pays for all of it. */
export const openPaidBot = (asked: Asked, open: (request: Item) => Holding): Holding => {
  const { exchange, userId, params, body } = asked;
  const bonus = bonusFor(asked, 'copy_future_grid', body);
  if (!bonus) {
    if (body.investment_from === 'FUTURE_GRID_BONUS') throw new Refusal(-1, 'this bonus can not be used');
    return open(body);
  }
  const isPaid = investmentOf(body) + extraMarginOf(body) === bonus.amount;
  if (params.type !== 'future_grid_v4' || body.quote !== 'USDT' || !isPaid)
    throw new Refusal(-1, 'a bonus pays for a whole grid, and for nothing else');
  const loan = { coin: 'USDT', amount: bonus.amount, allowed: withoutMoney };
  const holding = openWithLoan(exchange, userId, loan, () =>
    open({ ...body, investment_from: 'FUTURE_GRID_BONUS' }),
  );
  bonus.usedBy = holding.id;
  return holding;
};

export const bonusService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    app.get(
      '/bonus/',
      forTrader(world, (asked) => {
        const open = ownBonuses(asked).filter((bonus) => statusOf(asked, bonus) === 'un_use');
        const listOf = (use: Use) => open.filter((bonus) => bonus.use === use).map(toWire(asked));
        return {
          futures_lite_bonus_list: listOf('open_futures_lite'),
          future_grid_bonus_list: listOf('copy_future_grid'),
        };
      }),
    );
    app.get(
      '/bonus/records/',
      forTrader(world, (asked) => {
        const { support_type } = asked.query;
        const past = ownBonuses(asked)
          .filter((bonus) => statusOf(asked, bonus) !== 'un_use')
          .filter(({ use }) => !support_type || use === support_type);
        return pageOf(past.toReversed().map(toWire(asked)), asked.query);
      }),
    );
    app.get(
      '/bonus/:id/',
      forTrader(world, (asked) => {
        const bonus = ownBonuses(asked).find(({ id }) => id === asked.params.id);
        if (!bonus) throw new Refusal(-1, 'unknown bonus');
        return toWire(asked)(bonus);
      }),
    );
  },
};
