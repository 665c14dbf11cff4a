import { map, type Observable } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import type { Numeric } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, hosts, question } from '@/trade_api/requests';
import type { Product, RebateType } from './products';

/** Sums are worth in USDT when they came in. */
interface Sums {
  rebate_total: string;
  spot_trade_total: string;
  prep_trade_total: string;
  prep_bot_trade_total?: string;
  invite_count: number;
  invite_deposit_count: number;
  invite_rebate_count: number;
}

export interface BaseInfo {
  current: Sums & { invite_deposit_count_all: number };
  /** What that one day has brought. */
  yesterday: Sums;
}

interface Level {
  /** The spelling is the server's. */
  current_level_data: { level_ration: string; trade_total: string };
}
/** By product; futures bots may be missing. */
export type LevelInfo = { user_tag: string } & { [Name in Exclude<Product['level'], 'prep_bot'>]: Level } & {
  prep_bot?: Level;
};

/** What the invited get of the fees that they pay, as fractions: 0.1 is 10 %. */
export type Parts = { [Name in Product['part']]?: Numeric };

export interface ShareCode extends Parts {
  share_code: string;
  /** 1 for one of them, as a number or a text. */
  default?: Numeric;
  remark: string;
  invite_count: number;
  trade_count: number;
  rebate_total: string;
  create_time: number;
  client_order_id?: string;
}

interface RebateStat {
  total: string;
  yesterday: string;
  kinds: { rebate_type: RebateType; total: string; yesterday: string }[];
}

export interface RebateDay {
  /** "2026-01-31", in UTC. */
  date: string;
  total: string;
  kinds: { rebate_type: RebateType; value: string }[];
}

export interface InviteLink {
  share_code: string;
  remark: string;
  invite_count: number;
  rebate_total: string;
}

export interface Invitee {
  user_id: string;
  nickname: string;
  share_code: string;
  register_time: number;
  has_deposited: boolean;
  has_traded: boolean;
  rebate_total: string;
}

export interface RebateRecord {
  rebate_id: string;
  coin: string;
  value: string;
  rebate_type: RebateType;
  timestamp: number;
}

/** A rebate is paid for the fees of the invited, a cashback for one's own. */
export type CommissionType = 'rebate' | 'cashback';

interface RebateFull {
  basic_info: BaseInfo;
  rebate_level: LevelInfo;
  max_cashback_rate: { spot_rate: number; prep_rate: number; trelm_rate: number };
}

const addressOf = (path: string) => `${hosts().rebateHost}/v2/${path}`;
const read =
  <Reply>(path: string) =>
  (asked?: Fields): Observable<Reply> =>
    question(addressOf(path), asked);
const write =
  (path: string) =>
  (data: Fields, once: string | true): Observable<ShareCode> =>
    Network.post({ url: addressOf(path), data, authType: AuthType.Access, once });

const client = {
  rebateBaseFullGet: read<RebateFull>('rebate_full'),
  rebateStatGet: read<{ rebate_stat: RebateStat }>('rebate_stat'),
  rebateHistoryGet: read<{ list?: RebateDay[] }>('rebate_history'),
  rebateInviteLinkListGet: read<{ list?: InviteLink[] }>('invite_link_list'),
  rebateInviteUserListGet: read<{ list?: Invitee[]; total: number }>('invite_user_list'),
  shareCodeListGet: read<{ list?: ShareCode[] }>('share_code_list'),
  createShareCodePost: write('create_share_code'),
  shareCodePut: write('share_code_operation'),
  boundShareCodeInfoGet: read<Parts & { share_code?: string; nickname?: string }>('bound_share_code_info'),
  commissionRebatesGet: read<{ rebates?: RebateRecord[]; next_page_token?: string }>('commission/rebates'),
};

/** All that the rebate service tells the signed-in user, and does for them. */
export const RebateApi = () => client;

const key = 'rebates';
/** Asks for all of it anew. */
export const refreshRebates = () => queries.refresh([key]);

const noRate = { spot_rate: 0, prep_rate: 0, trelm_rate: 0 };

/** What the user's invitations have brought, and by which rates. */
export const useRebateBaseFull = () => {
  const { data, isFetching, error } = useQuery({ key: [key, 'full'], ask: client.rebateBaseFullGet });
  return {
    loading: isFetching,
    error,
    baseInfo: data?.basic_info,
    levelInfo: data?.rebate_level,
    maxRate: data?.max_cashback_rate ?? noRate,
  };
};

/** The same by what it was paid for. */
export const useRebateStat = () => {
  const { data, isFetching, error } = useQuery({ key: [key, 'stat'], ask: client.rebateStatGet });
  return { loading: isFetching, error, statInfo: data?.rebate_stat };
};

/** Day by day, from one day to another. */
export const useRebateHistory = (start_time: string, end_time: string) => {
  const { data, isFetching, error } = useQuery({
    key: [key, 'history', start_time, end_time],
    ask: () => client.rebateHistoryGet({ start_time, end_time }),
  });
  return { loading: isFetching, error, history: data && (data.list ?? []) };
};

export const useInviteLinkList = () => {
  const list = useQuery({ key: [key, 'links'], ask: client.rebateInviteLinkListGet });
  return { list, linkList: list.data && (list.data.list ?? []) };
};

const isDefault = (code: ShareCode) => Number(code.default) === 1;

/** The default code stands first. */
export const inOrder = (codes: readonly ShareCode[]): readonly ShareCode[] => [
  ...codes.filter(isDefault),
  ...codes.filter((code) => !isDefault(code)),
];

export const useShareCodeList = () => {
  const { data, isFetching, error, refetch } = useQuery({
    key: [key, 'codes'],
    ask: () => client.shareCodeListGet().pipe(map(({ list = [] }) => inOrder(list))),
  });
  return {
    shareCodeList: data,
    defaultShareCode: data?.find(isDefault),
    updateList: () => void refetch(),
    refreshing: isFetching,
    errorMsg: error,
  };
};

/** By whom the user was invited, and what part of the fees comes back to them for that. */
export const useBoundShareCodeInfo = (enabled = true) => {
  const { data, isFetching } = useQuery({
    key: [key, 'bound'],
    ask: client.boundShareCodeInfoGet,
    enabled,
  });
  return { loading: isFetching, shareInfo: data };
};

const PAGESIZE = 10;

/** Whom the user has invited. */
export const useInvitedUserList = () =>
  usePagedList<Invitee, number>({
    key: [key, 'invited'],
    ask: (page = 1) =>
      client
        .rebateInviteUserListGet({ page, page_size: PAGESIZE })
        .pipe(
          map(({ list = [], total }) => ({ rows: list, next: total > PAGESIZE * page ? page + 1 : null })),
        ),
  });

/** Each rebate in the coin of its fee. */
export const useCommissionRebates = (commission_type: CommissionType, limit = 20) =>
  usePagedList<RebateRecord>({
    key: [key, 'records', commission_type, limit],
    ask: (next_page_token) =>
      client
        .commissionRebatesGet({ commission_type, next_page_token, limit })
        .pipe(map(({ rebates = [], next_page_token: next }) => ({ rows: rebates, next }))),
  });
