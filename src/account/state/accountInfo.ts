import { Platform } from 'react-native';
import type { OtpState } from '@/account/client/OtpState';
import type { UserInfo } from '@/account/client/UserInfo';
import { type Action, actionName, AppStore, defineSlice, isAction } from '@/base/store/store';
import { pendingChangeStore } from '@/change/recovery/pendingChangeStore';
import { returnTextsTo } from '@/component/form/keptTexts';
import { notifyUserChange } from '@/network/user/userChange';
import { changeFavorites, type FavoriteSymbol } from './favouriteList';

/** An e-mail address or a phone number by which the user signs in. */
export type AccountIdentity = Omit<UserInfo['accounts'][number], 'account_status'>;

/** Which bot key the user trades with. */
export interface AccountApiKey {
  exchange: string;
  key_id: string;
  alias: string;
}

export enum AccountRiskLevel {
  /** The normal one. */
  low = 'low',
  high = 'high',
}

/** What the rebate service says of a user's VIP level and fees. */
export interface Membership {
  /** One of `MembershipInfo`, as far as this version of the app knows them all. */
  vipLevel: string;
  /** The service could not be asked: forms count with the usual fees, and nobody reads a level. */
  isAssumed?: true;
  [figure: string]: unknown;
}

interface RebateStep {
  level: string;
  inviteNumber: number;
  icon: string;
}

/** How far the user's referrals have brought them. */
export interface RebateLevelInfo {
  currentLevel: RebateStep;
  nextLevel?: RebateStep;
  currentInviteNumber: number;
  /** Nobody has told the level: this is where everybody begins. */
  isAssumed?: true;
}

/** What this phone remembers of who signed in last, for the next time. */
export interface PreviousSignIn {
  isSavedPrevious?: boolean;
  previousAccounts?: AccountIdentity[];
  /** "+81" after a sign-in by phone number. */
  phoneAreaCode?: string;
  countryInfo?: { code: string; phoneAreaCode: string; [name: string]: unknown };
}

/** Who is signed in, and what belongs to them. A guest has no `userId`. */
export interface AccountInfo extends PreviousSignIn {
  /** The stored account has been read: before that, nobody knows whether the user is a guest. */
  isInitialized?: boolean;
  userId?: string;
  uid?: string | number;
  accounts?: AccountIdentity[];
  nickname?: string;
  createTime?: number;
  avatar?: string;
  fromApp?: unknown;
  /** The account for manual futures trading is open. */
  isEnableManualAccount?: boolean;
  apiKey?: AccountApiKey;
  riskLevel?: AccountRiskLevel;
  otpState?: OtpState;
  referralCode?: string;
  profitModel?: unknown;
  membership?: Membership;
  rebateLevel?: RebateLevelInfo;
  /** The share code and the user id of who invited the user: empty when nobody did, and nothing until that is known. */
  recommender_code?: string;
  recommender_uid?: string;
  /** An expert of the community. */
  isKol?: boolean;
  favoriteSymbols?: FavoriteSymbol[];
  /** What the user may do to the posts of others. */
  permissionInfo?: Record<string, boolean>;
  /** The currency in which the user reads values. */
  syncCurrency?: string;
}

export const AccountAction = {
  init: actionName<AccountInfo>('account_init'),
  signIn: actionName<AccountInfo>('account_sign_in'),
  signOut: actionName('account_sign_out'),
  refreshInfo: actionName<AccountInfo>('account_refresh_info'),
  refreshReferralCode: actionName<AccountInfo>('account_refresh_referral_code'),
  profitModel: actionName<AccountInfo>('account_profit_model'),
  membership: actionName<AccountInfo>('account_membership'),
  rebateLevel: actionName<AccountInfo>('account_rebate_level'),
};

export const TYPE_ACCOUNT_RECOMMENDER_CODE = actionName<AccountInfo>('TYPE_ACCOUNT_RECOMMENDER_CODE');
export const TYPE_ACCOUNT_PERMISSION_INFO = actionName<AccountInfo>('TYPE_ACCOUNT_PERMISSION_INFO');
export const TYPE_ACCOUNT_SYNC_CURRENCY = actionName<AccountInfo>('TYPE_ACCOUNT_SYNC_CURRENCY');

/** The actions that carry some of the fields and leave the others. */
const merging = [
  AccountAction.refreshInfo,
  AccountAction.refreshReferralCode,
  AccountAction.profitModel,
  AccountAction.membership,
  AccountAction.rebateLevel,
  TYPE_ACCOUNT_RECOMMENDER_CODE,
  TYPE_ACCOUNT_PERMISSION_INFO,
  TYPE_ACCOUNT_SYNC_CURRENCY,
];

/** A phone belongs to its user. A browser can be anybody's next: it doesn't tell afterwards who has signed in. */
export const isOwnDevice = Platform.OS !== 'web';

/** What outlives a sign-out: the way back in, and the currency that the phone's user reads. */
const forGuest = ({
  isSavedPrevious,
  previousAccounts,
  phoneAreaCode,
  countryInfo,
  syncCurrency,
}: AccountInfo): AccountInfo => ({
  isInitialized: true,
  isSavedPrevious: isSavedPrevious || Boolean(previousAccounts?.length) || undefined,
  previousAccounts: isOwnDevice ? previousAccounts : undefined,
  phoneAreaCode,
  countryInfo,
  syncCurrency,
});

export const accountReducer = (state: AccountInfo, action: Action): AccountInfo => {
  if (isAction(action, ...merging)) return { ...state, ...action.data };
  if (isAction(action, AccountAction.init)) return { ...action.data, isInitialized: true };
  if (isAction(action, AccountAction.signIn)) {
    const { data } = action;
    return { ...forGuest(state), previousAccounts: data.accounts, ...data, isInitialized: true };
  }
  if (isAction(action, AccountAction.signOut)) return forGuest(state);
  const favoriteSymbols = changeFavorites(state.favoriteSymbols, action);
  return favoriteSymbols === state.favoriteSymbols ? state : { ...state, favoriteSymbols };
};

export const accountInfo = defineSlice<AccountInfo>('accountInfo', {}, accountReducer);

let known = accountInfo.read();
/** Every area forgets what belonged to a user, in the step in which somebody else is signed in, or nobody. */
AppStore.subscribe(() => {
  const last = known;
  known = accountInfo.read();
  if (!last.isInitialized || last.userId === known.userId) return;
  // Pending requests stay in memory: if the same user signs in again, none is sent twice.
  if (last.userId) pendingChangeStore.keepFor(last.userId);
  // Subscribers of the user change read the pending requests.
  if (known.userId) pendingChangeStore.returnTo(known.userId);
  notifyUserChange();
  if (known.userId) returnTextsTo(known.userId);
});
