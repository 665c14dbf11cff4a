import { map, type Observable } from 'rxjs';
import {
  type Data,
  defineRecord,
  nested,
  numbersOrZero,
  texts,
  toNumberOrNaN,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { withFractions } from '@/network/answer/toFractions';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts, sendQuery } from '@/network/request/requests';
import {
  readBaseInfo,
  readCode,
  readDay,
  readInvitee,
  readLevels,
  readLink,
  readRecord,
  readStat,
  type ShareCode,
} from './rebateRecords';

// Requests to the rebate service. Users invite friends by links, and earn a rebate: a share of the fees that these friends pay.

const rebateUrl = (path: string) => `${hosts().rebateHost}/v2/${path}`;
const createQuery =
  <Reply>(path: string, parse: (response: unknown) => Reply) =>
  (query?: Fields): Observable<Reply> =>
    sendQuery(rebateUrl(path), query).pipe(map(parse));
/** The request is never repeated. Pass a `requestId` if the endpoint accepts one. */
const createChange =
  (path: string) =>
  (data: Fields, requestId?: string): Observable<ShareCode> =>
    Network.post({ url: rebateUrl(path), data, authType: AuthType.Access, once: requestId ?? true }).pipe(
      map(readCode),
    );
/** This service omits empty lists. */
const listOf =
  <Item>(parse: (data: Data) => Item, name = 'list') =>
  (response: unknown) =>
    toRecordList(toRecordOrEmpty(response)[name]).map(parse);

/**
 * The user's rates for spot trades, perpetual futures (`prep`) and the on-chain wallet (`trelm`), as fractions. The server may send
 * percentages instead, which `withFractions` detects.
 */
const parseRates = defineRecord(numbersOrZero('spot_rate', 'prep_rate', 'trelm_rate'));
export const readRates = (response: unknown) =>
  withFractions(parseRates(response), ['spot_rate', 'prep_rate', 'trelm_rate']);

const client = {
  rebateBaseFullGet: createQuery(
    'rebate_full',
    defineRecord({
      basic_info: nested(readBaseInfo),
      rebate_level: nested(readLevels),
      /** Despite its name, the highest share of a friend's fees that the user can earn. */
      max_cashback_rate: nested(readRates),
    }),
  ),
  rebateStatGet: createQuery('rebate_stat', (response) => readStat(toRecordOrEmpty(response).rebate_stat)),
  rebateHistoryGet: createQuery('rebate_history', listOf(readDay)),
  rebateInviteLinkListGet: createQuery('invite_link_list', listOf(readLink)),
  rebateInviteUserListGet: createQuery('invite_user_list', (response) => ({
    list: listOf(readInvitee)(response),
    total: toNumberOrNaN(toRecordOrEmpty(response).total),
  })),
  shareCodeListGet: createQuery('share_code_list', listOf(readCode)),
  createShareCodePost: createChange('create_share_code'),
  shareCodePut: createChange('share_code_operation'),
  boundShareCodeInfoGet: createQuery('bound_share_code_info', defineRecord(texts('share_code', 'nickname'))),
  commissionRebatesGet: createQuery('commission/rebates', (response) => ({
    rows: listOf(readRecord, 'rebates')(response),
    next: toPageCursor(toRecordOrEmpty(response).next_page_token),
  })),
};

/** Requests to the rebate service for the signed-in user. */
export const RebateApi = () => client;
