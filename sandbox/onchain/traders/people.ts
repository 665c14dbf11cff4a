// Simulates the profiles of on-chain traders.

import { drawFace } from '../../community/faces';
import { utcDayStart } from '../../core/clock';
import type { Service } from '../../core/service';
import { day } from '../../core/spans';
import { dollars, percent } from '../market/figures';
import { longTermHolderAt } from '../market/supply';
import { eth, textOfNumber } from '../tokens';
import type { ChainContext } from '../view';
import type { PositionActivity } from './activity';
import { traderAt, traders } from './traders';
import { accountAt } from './wallets';

/** Avatars of traders. */
export const traderFaces: Service = {
  hosts: ['avatarHost'],
  register: (app) => {
    app.get<{ Params: { wallet: string } }>('/wallets/:wallet.svg', ({ params }, reply) => {
      const trader = traderAt(params.wallet);
      return trader?.name
        ? reply.type('image/svg+xml').send(drawFace(trader.name, traders.indexOf(trader)))
        : reply.code(404).send();
    });
  },
};

/** Name and avatar of a wallet. Avatars from X have a full URL, others a path on the avatar host. */
export const faceOf = ({ origin }: Pick<ChainContext, 'origin'>, wallet: string) => {
  const trader = traderAt(wallet);
  const name = trader?.name ?? longTermHolderAt(wallet)?.name;
  const path = `wallets/${wallet}.svg`;
  return {
    ...(name && { name }),
    ...(trader?.name && { avatar: trader.x ? `${origin}/avatarHost/${path}` : path }),
  };
};

/** Start of a period in days: one day is the last 24 hours, longer periods start at midnight (UTC) and include today. */
const periodStart = (time: number, days: number) =>
  days === 1 ? time - day : utcDayStart(time) - (days - 1) * day;

const profitOf = (sales: readonly PositionActivity[]) =>
  sales.reduce((total, { profit = 0 }) => total + profit, 0);

/** Result of a wallet's sales within a period. `cost` is the highest investment in that time, to which the profit is compared. */
export const resultOf = (view: ChainContext, wallet: string, days = 30) => {
  const since = periodStart(view.time, days);
  const positionActivities = accountAt(view, wallet).positionActivities.filter(({ time }) => time >= since);
  const sales = positionActivities.filter(({ type }) => type === 'sell');
  const [profit, cost] = [
    profitOf(sales),
    Math.max(0, ...positionActivities.map(({ totalCost }) => totalCost)),
  ];
  const wins = sales.filter((sale) => (sale.profit ?? 0) > 0).length;
  return { profit, cost, wins, sales };
};

/** Profit by day, the oldest first. */
export const dailyProfits = (view: ChainContext, wallet: string, days = 30) => {
  const { sales } = resultOf(view, wallet, days);
  const firstDay = periodStart(view.time, days);
  return Array.from({ length: days }, (_, i) => {
    const time = firstDay + i * day;
    const profit = profitOf(sales.filter((sale) => sale.time >= time && sale.time < time + day));
    return { time, profit_usd: dollars(profit) };
  });
};

/** Profile of a wallet's owner, as far as it is known. */
export const personToWire = (view: ChainContext, wallet: string) => {
  const { tag, ranking, x, name } = traderAt(wallet) ?? {};
  const { profit, cost } = resultOf(view, wallet);
  return {
    ...faceOf(view, wallet),
    ...(x && { twitter_name: name, twitter_username: x.username, followers_count: x.followers }),
    ...(tag && { tag, ranking }),
    // A multiple of the cost, not an amount.
    ...(cost > 0 && { realized_pnl: textOfNumber(Number((profit / cost).toFixed(4))) }),
  };
};

/** Record of a trader in lists, with the results of the last `days` days. */
export const traderToWire = (view: ChainContext, wallet: string, isFollowed: boolean, days = 30) => {
  const { profit, cost, wins, sales } = resultOf(view, wallet, days);
  // The latest activity comes first. Activities in ETH are transfers, not trades.
  const lastTrade = accountAt(view, wallet).positionActivities.find(({ token }) => token !== eth)?.time;
  return {
    wallet_address: wallet,
    ...personToWire(view, wallet),
    followed: isFollowed,
    ...(sales.length > 0 && {
      pnl_usd: dollars(profit),
      ...(cost > 0 && { pnl_percent: percent(profit / cost) }),
      win_rate_percent: percent(wins / sales.length),
    }),
    ...(lastTrade !== undefined && { last_active_timestamp: Math.floor(lastTrade / 1000) }),
  };
};
