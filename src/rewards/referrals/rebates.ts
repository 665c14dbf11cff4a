import { map } from 'rxjs';
import { useAccountInfo } from '@/account/state/accountHooks';
import { usePagedList } from '@/component/list/usePagedList';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import type { Invitee, LevelInfo, RebateRecord, ShareCode } from './rebateRecords';
import { readRates, RebateApi } from './rebateRequests';

// Users invite friends by links, each of which contains a share code. The code of the default link is also the user's referral code,
// which the account data contains. For the fees of these friends, the user gets rebates.

const client = RebateApi();
const key = 'rebates';
/** Refetches all data of the rebate service. */
export const refreshRebates = () => queries.refresh([key]);

const noRate = readRates({});

/**
 * Whether the response has the user's rates for spot trades, futures (`prep`) and on-chain trades (`trelm`). Without them, the user
 * can't set shares for friends.
 */
const areRatesKnown = ({ spot, prep, trelm }: LevelInfo) => {
  const rates = [spot, prep, trelm].map(({ current_level_data }) => Number(current_level_data.level_ration));
  return !rates.some(Number.isNaN);
};

/**
 * Results of the user's invitations, and the rates at which the user earns a part of friends' fees: the current ones (`levelInfo`,
 * undefined if one is missing), and the highest possible ones (`maxRate`).
 */
export const useRebateBaseFull = () => {
  const { data, isFetching, error } = useQuery({ key: [key, 'full'], queryFn: client.rebateBaseFullGet });
  return {
    loading: isFetching,
    error,
    baseInfo: data?.basic_info,
    levelInfo: data && areRatesKnown(data.rebate_level) ? data.rebate_level : undefined,
    // Despite the server's name, these are rates of rebates: the user's part of friends' fees.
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

/** Results of each invitation link (`linkList`). `list` is the whole query, with its loading state and error. */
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

/** The share code of the friend who has invited the user. */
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

/** Rebates are paid for the fees of invited friends, cashbacks for the user's own fees. */
export type CommissionType = 'rebate' | 'cashback';

/** Single rebates, each in the coin of its fee. */
export const useCommissionRebates = (commission_type: CommissionType, limit = 20) =>
  usePagedList<RebateRecord>({
    key: [key, 'records', commission_type, limit],
    queryFn: (next_page_token) => client.commissionRebatesGet({ commission_type, next_page_token, limit }),
  });
