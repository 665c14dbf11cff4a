// Spare: the servers support these requests, but no page uses them yet.

import { now } from '@/network/clock/now';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, queryWithBody } from '@/network/request/requests';

/** `status` of a payment in the response. */
export enum BenefitStatus {
  initial = 'initial',
  processing = 'processing',
  finished = 'finished',
  failed = 'failed',
}

const PAGE_SIZE = 10;

/** From the start of the day three months ago to the end of today, in local time. */
const getInitTime = () => {
  const today = new Date(now());
  const [year, month, day] = [today.getFullYear(), today.getMonth(), today.getDate()];
  // The start month can be shorter than this one. Day 0 of the month after it is its last day.
  const lastDay = new Date(year, month - 2, 0).getDate();
  return {
    start: new Date(year, month - 3, Math.min(day, lastDay)).getTime(),
    end: new Date(year, month, day + 1).getTime() - 1,
  };
};

/** Rewards of experts for the trades of their followers. */
export const KOLBenefitApi = {
  PAGE_SIZE,
  getInitTime,
  /** Returns a page of payments. For the next one, `filter` contains `page_token`. */
  getBenefitTransaction: (filter: Fields) => {
    const { start, end } = getInitTime();
    return queryWithBody(
      `${hosts().rebateHost}/v2/kol/benefit/transaction`,
      { ...filter, start_time: start, end_time: end, page_size: PAGE_SIZE },
      { authType: AuthType.Access },
    );
  },
};
