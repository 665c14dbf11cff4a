import type { OtpState } from '@/account/client/OtpState';
import type { UserInfo } from '@/account/client/UserInfo';
import { type Action, actionName, AppStore, defineSlice, isAction } from '@/base/store/store';
import { restoreFieldDraftsFor } from '@/component/form/fieldDrafts';
import { notifyUserChange } from '@/network/user/userChange';
import { isOwnDevice } from '@/platform/device/isOwnDevice';
import { changeFavorites, type FavoriteSymbol } from './favouriteList';

/** An email address or phone number of the account. */
export type AccountIdentity = Omit<UserInfo['accounts'][number], 'account_status'>;

/** API key with which the user trades. */
export interface AccountApiKey {
  exchange: string;
  key_id: string;
  alias: string;
}

/** Accounts with a high risk need verification level 2 to trade. */
export enum AccountRiskLevel {
  /** The default. */
  low = 'low',
  high = 'high',
}

/** VIP level and fees of the user, from the rebate service. */
export interface Membership {
  /** Usually a value of `MembershipInfo`, but servers may add new ones. */
  vipLevel: string;
  /** Default data after an error: usable to calculate fees, but not to show a level. */
  isAssumed?: true;
  [figure: string]: unknown;
}

interface RebateStep {
  level: string;
  /** Number of invited users that the level requires. */
  inviteNumber: number;
  icon: string;
}

/** Progress in the referral programme. */
export interface RebateLevelInfo {
  currentLevel: RebateStep;
  nextLevel?: RebateStep;
  /** Number of users invited so far. */
  currentInviteNumber: number;
}

/** Data of the last sign-in on this device, to simplify the next one. */
export interface SignInDefaults {
  /** An account has signed in on this device before. Browsers store only this, and not its address. */
  isSavedPrevious?: boolean;
  previousAccounts?: AccountIdentity[];
  /** Such as "+81". Empty after a sign-in by email. */
  phoneAreaCode?: string;
  countryInfo?: { code: string; phoneAreaCode: string; [name: string]: unknown };
}

/** The signed-in account. `userId` is undefined for guests. */
export interface AccountInfo extends SignInDefaults {
  /** The stored account was read. Until then, it is unknown whether the user is a guest. */
  isInitialized?: boolean;
  userId?: string;
  /** The public id, which users can copy. Requests use `userId`. */
  uid?: string | number;
  accounts?: AccountIdentity[];
  nickname?: string;
  /** Milliseconds since 1970. */
  createTime?: number;
  avatar?: string;
  /** As sent by the server. No page uses it at present. */
  fromApp?: unknown;
  /** The account for manual futures trading is open. */
  isEnableManualAccount?: boolean;
  apiKey?: AccountApiKey;
  riskLevel?: AccountRiskLevel;
  otpState?: OtpState;
  referralCode?: string;
  /** Read from the device. No page uses it at present. */
  profitModel?: unknown;
  membership?: Membership;
  rebateLevel?: RebateLevelInfo;
  /** Referral code and id of the inviter. Empty if there is none, undefined while loading. */
  recommender_code?: string;
  recommender_uid?: string;
  /** An expert of the community. */
  isKol?: boolean;
  favoriteSymbols?: FavoriteSymbol[];
  /** Moderation permissions. */
  permissionInfo?: Record<string, boolean>;
  /** Display currency. */
  syncCurrency?: string;
}

export const AccountAction = {
  /** Restores the stored account when the app starts. */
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

/** Actions whose data is merged into the state. */
const mergedActions = [
  AccountAction.refreshInfo,
  AccountAction.refreshReferralCode,
  AccountAction.profitModel,
  AccountAction.membership,
  AccountAction.rebateLevel,
  TYPE_ACCOUNT_RECOMMENDER_CODE,
  TYPE_ACCOUNT_PERMISSION_INFO,
  TYPE_ACCOUNT_SYNC_CURRENCY,
];

/** State that is kept after a sign-out. */
const toGuestState = ({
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
  if (isAction(action, ...mergedActions)) return { ...state, ...action.data };
  if (isAction(action, AccountAction.init)) return { ...action.data, isInitialized: true };
  if (isAction(action, AccountAction.signIn)) {
    const { data } = action;
    // `toGuestState` drops what belongs to the previous account.
    return { ...toGuestState(state), previousAccounts: data.accounts, ...data, isInitialized: true };
  }
  if (isAction(action, AccountAction.signOut)) return toGuestState(state);
  // Returns the same list unless the action changes the favourites.
  const favoriteSymbols = changeFavorites(state.favoriteSymbols, action);
  return favoriteSymbols === state.favoriteSymbols ? state : { ...state, favoriteSymbols };
};

export const accountInfo = defineSlice<AccountInfo>('accountInfo', {}, accountReducer);

let currentAccount = accountInfo.read();
/** Notifies all areas of a sign-in or sign-out, immediately after the state has changed. */
AppStore.subscribe(() => {
  const previousAccount = currentAccount;
  currentAccount = accountInfo.read();
  // Restoring the stored account when the app starts is no sign-in.
  if (!previousAccount.isInitialized || previousAccount.userId === currentAccount.userId) return;
  notifyUserChange();
  // Must follow `notifyUserChange`, which removes all stored drafts.
  if (currentAccount.userId) restoreFieldDraftsFor(currentAccount.userId);
});
