import { map, type Observable } from 'rxjs';
import type { EarnRecordPage } from '@/earn/records/earnRecord';
import type { StakingModuleTag } from '@/earn/terms';
import {
  type Data,
  toNumberOrNaN,
  toOptionalNumber,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, sendChange, sendQuery } from '@/network/request/requests';

// Requests to the staking service, which manages all earn products except dual investments and loans.

export const queryStaking = (path: string, data: Fields, options?: Parameters<typeof sendQuery>[2]) =>
  sendQuery(`${hosts().stakingHost}${path}`, data, options);

/** The server can omit an empty list, and send a single entry without its list. */
export const queryStakingList = <Row>(
  read: (data: Data) => Row,
  path: string,
  data: Fields,
  options?: Parameters<typeof sendQuery>[2],
): Observable<Row[]> =>
  queryStaking(path, data, options).pipe(
    map((rows) => {
      const entries = Array.isArray(rows)
        ? rows
        : [toRecordOrEmpty(rows)].filter((row) => Object.keys(row).length);
      return toRecordList(entries).map(read);
    }),
  );

export const queryStakingPage = <Row>(
  read: (data: Data) => Row,
  path: string,
  data: Fields & { page_no: number },
): Observable<EarnRecordPage<Row>> =>
  queryStaking(path, data).pipe(
    map((response) => {
      const { records, pagination } = toRecordOrEmpty(response);
      const { cur_page, total_rows } = toRecordOrEmpty(pagination);
      return {
        records: toRecordList(records).map(read),
        pagination: {
          cur_page: toOptionalNumber(cur_page) ?? data.page_no,
          total_rows: toNumberOrNaN(total_rows),
        },
      };
    }),
  );

export const publicAccess = { authType: AuthType.None };
/** Some requests need this field, which is "1" for all users. */
export const account = { account_id: '1' };

/** Sends a change. `requestId` must be the `unique_id` in the body: the server books each id once. */
export const sendStakingChange = (
  path: string,
  moduleTag: StakingModuleTag | undefined,
  body: Fields,
  requestId: string,
) =>
  sendChange(`${hosts().stakingHost}${path}${moduleTag ? `?module_tag=${moduleTag}` : ''}`, body, {
    once: requestId,
  });
