import { map } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';
import { type Fields, hosts, question, sendChange } from '@/trade_api/requests';
import type { EarnPage, StakingModuleTag } from '../terms';

// The staking service: all that earns goes through it.

const isId = (name: string) => /(^|_)(id|txid)$/.test(name);
const isIdList = (name: string) => name.endsWith('_ids');

/** The records as `terms.ts` has them: ids are texts, whichever way they travel, and what is null is not there. */
export const tidy = (value: unknown, name = ''): unknown => {
  if (Array.isArray(value)) return value.map((part) => tidy(part, isIdList(name) ? 'id' : name));
  if (!isRecord(value)) return isId(name) && typeof value === 'number' ? String(value) : value;
  return Object.fromEntries(
    Object.entries(value).flatMap(([key, part]) => (part === null ? [] : [[key, tidy(part, key)]])),
  );
};

export const ask = <Answer>(path: string, data: Fields, options?: Parameters<typeof question>[2]) =>
  question<Answer>(`${hosts().stakingHost}${path}`, data, options).pipe(
    map((answer) => tidy(answer) as Answer),
  );

/** An empty list can travel as nothing at all, and a single entry without its list. */
export const askList = <Row>(path: string, data: Fields, options?: Parameters<typeof question>[2]) =>
  ask<Row[] | Row | undefined>(path, data, options).pipe(
    map((rows) => {
      if (Array.isArray(rows)) return rows;
      return isRecord(rows) && Object.keys(rows).length ? [rows as Row] : [];
    }),
  );

export const askPage = <Row>(path: string, data: Fields) =>
  ask<EarnPage<Row>>(path, data).pipe(
    map(({ records, pagination }): EarnPage<Row> => ({ records: records ?? [], pagination })),
  );

export const guest = { authType: AuthType.None };
export const account = { account_id: '1' };

/** Changes something: it is booked once under its `unique_id`. */
export const tell = (path: string, moduleTag: StakingModuleTag | undefined, body: Fields, once: string) =>
  sendChange<unknown>(`${hosts().stakingHost}${path}${moduleTag ? `?module_tag=${moduleTag}` : ''}`, body, {
    once,
  });
