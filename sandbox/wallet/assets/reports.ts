// Simulates downloadable lists of transactions.

import { randomBytes } from 'node:crypto';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { day } from '../../core/spans';
import type { Exchange } from '../../exchange/exchange';
import type { JsonObject } from '../../market/wire';
import { journalOf } from './journal';

/** A downloadable list of all transactions within a period. */
interface Report {
  id: string;
  start_time: number;
  end_time: number;
  create_time: number;
  status: 'pending' | 'success';
  url: string;
}

const maxDuration = 366 * day;
/** Milliseconds until a report is ready. */
const creationTime = 15_000;
/** The latest report of each user, by user id. */
const reportsIn = oncePerWorld(() => new Map<string, Report>());
/** Contents of the reports, by file name. */
const filesIn = oncePerWorld(() => new Map<string, string>());

/** The latest report; empty if the user has not requested any. */
export const reportOf = (world: World, userId: string) => reportsIn(world).get(userId) ?? {};
/** Anyone with the report's random name can download it, as the link is also sent by email. */
export const reportFile = (world: World, name: string) => filesIn(world).get(name);

export const requestReport = (
  world: World,
  exchange: Exchange,
  userId: string,
  origin: string,
  body: JsonObject,
) => {
  const [start_time, end_time] = [Number(body.start_time), Number(body.end_time)];
  if (!(start_time < end_time) || end_time - start_time > maxDuration)
    throw new RejectedRequestError(-1, 'invalid range');
  if (reportsIn(world).get(userId)?.status === 'pending')
    throw new RejectedRequestError(-2, 'a report is being written');
  const create_time = exchange.events.now();
  const report: Report = {
    id: String(create_time),
    start_time,
    end_time,
    create_time,
    status: 'pending',
    url: '',
  };
  reportsIn(world).set(userId, report);
  exchange.events.at(create_time + creationTime, () => {
    const name = `${randomBytes(16).toString('hex')}.csv`;
    const rows = journalOf(exchange, userId, {
      start_time: String(start_time),
      end_time: String(end_time),
    }).map(({ time, coin, biz_type, amount, balance }) =>
      [new Date(time).toISOString(), coin, biz_type, amount, balance].join(','),
    );
    filesIn(world).set(name, ['time,coin,kind,amount,balance', ...rows, ''].join('\n'));
    report.status = 'success';
    report.url = `${origin}/webHost/reports/${name}`;
  });
  return report;
};
