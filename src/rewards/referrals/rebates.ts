import { map, type Observable } from 'rxjs';
import { useAccountInfo } from '@/account/state/accountHooks';
import { usePagedList } from '@/component/list/usePagedList';
import {
  type Data,
  decimalTextField,
  defineRecord,
  enumValue,
  flag,
  id,
  list,
  nested,
  numberOrNaN,
  numberOrUndefined,
  numbersOrZero,
  optionalNested,
  text,
  texts,
  time,
  toNumberOrNaN,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { withFractions } from '@/network/answer/toFractions';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts, sendQuery } from '@/network/request/requests';
import { type Product, RebateType } from './products';

// In the records below, `id()` reads any text that is "" if missing, such as names and dates.

/** Amounts are in USDT, at the prices of their day. `prep` stands for perpetual futures, `trelm` for the on-chain wallet. */
const totalFields = {
  rebate_total: decimalTextField(),
  spot_trade_total: decimalTextField(),
  prep_trade_total: decimalTextField(),
  /** Missing in responses of older servers, which include bots in `prep_trade_total`. */
  prep_bot_trade_total: text(),
  invite_count: numberOrNaN(),
  /** Friends with a recent deposit. `invite_deposit_count_all` also includes older deposits. */
  invite_deposit_count: numberOrNaN(),
  /** Friends whose trades have earned the user a rebate. */
  invite_rebate_count: numberOrNaN(),
};

const readBaseInfo = defineRecord({
  current: nested(defineRecord({ ...totalFields, invite_deposit_count_all: numberOrNaN() })),
  /** Changes of yesterday alone. */
  yesterday: nested(defineRecord(totalFields)),
});
export type BaseInfo = ReturnType<typeof readBaseInfo>;

const readLevel = defineRecord({
  current_level_data: nested(
    defineRecord({
      /** Share of the fees that the user earns, as a fraction. Misspelled by the server. */
      level_ration: decimalTextField(),
      /** Trading volume of the invited friends in the last 30 days, which determines the rate. */
      trade_total: decimalTextField(),
    }),
  ),
});
const readLevels = defineRecord({
  /** The user's level, such as "30" or "pro". */
  user_tag: id(),
  spot: nested(readLevel),
  prep: nested(readLevel),
  trelm: nested(readLevel),
  prep_bot: optionalNested(readLevel),
});
/** By product. The rate of futures bots can be missing. */
export type LevelInfo = Omit<ReturnType<typeof readLevels>, 'prep_bot'> & {
  prep_bot?: ReturnType<typeof readLevel>;
};

const shareFields = texts('param_ratio', 'prep_param_ratio', 'prep_bot_param_ratio', 'trelm_param_ratio');
/** Shares of their fees that invited friends get back, as fractions: 0.1 is 10%. */
export type RebateShares = { [Name in Product['shareField']]?: string };

export const readCode = defineRecord({
  ...shareFields,
  share_code: id(),
  /** 1 for the default code. */
  default: numberOrUndefined(),
  remark: id(),
  invite_count: numberOrNaN(),
  /** Number of invited friends who have traded. */
  trade_count: numberOrNaN(),
  rebate_total: decimalTextField(),
  create_time: time(),
  client_order_id: text(),
});
export type ShareCode = ReturnType<typeof readCode>;

const rebateTypeField = enumValue(RebateType, 'rebate_type');

const readStat = defineRecord({
  total: decimalTextField(),
  kinds: list(
    defineRecord({ rebate_type: rebateTypeField, total: decimalTextField(), yesterday: decimalTextField() }),
  ),
});

const readDay = defineRecord({
  /** Date in UTC, such as "2026-01-31". */
  date: id(),
  total: decimalTextField(),
  kinds: list(defineRecord({ rebate_type: rebateTypeField, value: decimalTextField() })),
});
export type RebateDay = ReturnType<typeof readDay>;

const readLink = defineRecord({
  share_code: id(),
  remark: id(),
  invite_count: numberOrNaN(),
  rebate_total: decimalTextField(),
});

const readInvitee = defineRecord({
  user_id: id(),
  nickname: id(),
  register_time: time(),
  has_deposited: flag(),
  has_traded: flag(),
  rebate_total: decimalTextField(),
});
export type Invitee = ReturnType<typeof readInvitee>;

const readRecord = defineRecord({
  rebate_id: id(),
  coin: id(),
  value: decimalTextField(),
  rebate_type: rebateTypeField,
  timestamp: time(),
});
export type RebateRecord = ReturnType<typeof readRecord>;

/** Rebates are paid for the fees of invited friends, cashbacks for the user's own fees. */
export type CommissionType = 'rebate' | 'cashback';

const rebateUrl = (path: string) => `${hosts().rebateHost}/v2/${path}`;
const createQuery =
  <Reply>(path: string, parse: (answer: unknown) => Reply) =>
  (query?: Fields): Observable<Reply> =>
    sendQuery(rebateUrl(path), query).pipe(map(parse));
/** `requestId`: `true` for endpoints that accept none. */
const createChange =
  (path: string) =>
  (data: Fields, requestId: string | true): Observable<ShareCode> =>
    Network.post({ url: rebateUrl(path), data, authType: AuthType.Access, once: requestId }).pipe(
      map(readCode),
    );
/** This service omits empty lists. */
const listOf =
  <Item>(parse: (data: Data) => Item, name = 'list') =>
  (response: unknown) =>
    toRecordList(toRecordOrEmpty(response)[name]).map(parse);

/** Rates in one unit. The server may send percentages instead of fractions, which `withFractions` detects. */
const parseRates = defineRecord(numbersOrZero('spot_rate', 'prep_rate', 'trelm_rate'));
const readRates = (response: unknown) =>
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

const key = 'rebates';
/** Refetches all data of the rebate service. */
export const refreshRebates = () => queries.refresh([key]);

const noRate = readRates({});

/** Without these rates, the user can't set shares for friends. */
const areRatesKnown = ({ spot, prep, trelm }: LevelInfo) =>
  ![spot, prep, trelm].some(({ current_level_data }) =>
    Number.isNaN(Number(current_level_data.level_ration)),
  );

/** Results of the user's invitations, and the user's rates. */
export const useRebateBaseFull = () => {
  const { data, isFetching, error } = useQuery({ key: [key, 'full'], queryFn: client.rebateBaseFullGet });
  return {
    loading: isFetching,
    error,
    baseInfo: data?.basic_info,
    levelInfo: data && areRatesKnown(data.rebate_level) ? data.rebate_level : undefined,
    maxRate: data?.max_cashback_rate ?? noRate,
  };
};

/** Rebates by product. */
export const useRebateStat = () => {
  const { data, isFetching, error } = useQuery({ key: [key, 'stat'], queryFn: client.rebateStatGet });
  return { loading: isFetching, error, statInfo: data };
};

/** Rebates by day. Both dates are included, and written like "2026-01-31". */
export const useRebateHistory = (start_time: string, end_time: string) => {
  const { data, isFetching, error } = useQuery({
    key: [key, 'history', start_time, end_time],
    queryFn: () => client.rebateHistoryGet({ start_time, end_time }),
  });
  return { loading: isFetching, error, history: data };
};

/** Statistics by invitation link: `linkList`. `list` is the state of their request. */
export const useInviteLinkList = () => {
  const links = useQuery({ key: [key, 'links'], queryFn: client.rebateInviteLinkListGet });
  return { list: links, linkList: links.data };
};

const isDefault = (code: Pick<ShareCode, 'default'>) => code.default === 1;

/** Puts the default code first. */
export const defaultCodeFirst = (codes: readonly ShareCode[]): readonly ShareCode[] => [
  ...codes.filter(isDefault),
  ...codes.filter((code) => !isDefault(code)),
];

/** Adds the account's own code to the default entry, in which the server can omit it. */
export const withOwnCode = (codes: readonly ShareCode[], referralCode = ''): readonly ShareCode[] =>
  codes.map((code) => (code.share_code || !isDefault(code) ? code : { ...code, share_code: referralCode }));

export const shareCodes: ServerQuery<readonly ShareCode[]> = {
  key: [key, 'codes'],
  queryFn: () => client.shareCodeListGet().pipe(map(defaultCodeFirst)),
};

/** The user's invitation links with their settings, the default one first. For their results alone, see `useInviteLinkList`. */
export const useShareCodeList = () => {
  const { data, isFetching, error, refetch } = useQuery(shareCodes);
  const { referralCode } = useAccountInfo();
  const codes = data && withOwnCode(data, referralCode);
  return {
    shareCodeList: codes,
    defaultShareCode: codes?.find(isDefault),
    updateList: () => refetch(),
    refreshing: isFetching,
    errorMsg: error,
  };
};

/** The code with which the user was invited. */
export const useBoundShareCodeInfo = (enabled = true) => {
  const { data, isFetching } = useQuery({
    key: [key, 'bound'],
    queryFn: client.boundShareCodeInfoGet,
    enabled,
  });
  return { loading: isFetching, shareInfo: data };
};

const PAGESIZE = 10;

/** The friends that the user has invited. */
export const useInvitedUserList = () =>
  usePagedList<Invitee, number>({
    key: [key, 'invited'],
    queryFn: (page = 1) =>
      client
        .rebateInviteUserListGet({ page, page_size: PAGESIZE })
        .pipe(map(({ list: rows, total }) => ({ rows, next: total > PAGESIZE * page ? page + 1 : null }))),
  });

/** Single rebates, each in the coin of its fee. */
export const useCommissionRebates = (commission_type: CommissionType, limit = 20) =>
  usePagedList<RebateRecord>({
    key: [key, 'records', commission_type, limit],
    queryFn: (next_page_token) => client.commissionRebatesGet({ commission_type, next_page_token, limit }),
  });
