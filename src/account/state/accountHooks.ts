import { useSlice } from '@/base/store/useSlice';
import { accountInfo, type AccountInfo } from './accountInfo';

/** Selects one value of the account. Renders again only when that value changes. */
const useAccountValue = <T>(select: (account: AccountInfo) => T): T =>
  useSlice({ read: () => select(accountInfo.read()) });

export const useAccountInfo = () => useSlice(accountInfo);
export const useAccountAvatar = () => useAccountValue(({ avatar }) => avatar);
export const useAccountInfoApiKey = () => useAccountValue(({ apiKey }) => apiKey);
/** The user's public id. */
export const useAccountUid = () => useAccountValue(({ uid }) => uid);
/** The id that requests use. Undefined for guests, and until the account is initialized. */
export const useAccountInfoUserId = () => useAccountValue(({ userId }) => userId);
/** False until the stored account was read. Until then, it is unknown whether the user is a guest. */
export const useAccountInfoInitialized = () => useAccountValue(({ isInitialized }) => Boolean(isInitialized));

/** Whether the user is signed in and has an API key, which trading requires. */
export const useIsLogin = () => useAccountValue(({ userId, apiKey }) => Boolean(userId && apiKey));

export const useAccountInfoNameID = () => {
  const userId = useAccountInfoUserId();
  const nickname = useAccountValue((account) => account.nickname);
  return { userId, nickname };
};

export const useInitializedAccountInfoUserId = () => {
  const userId = useAccountInfoUserId();
  const isInitialized = useAccountInfoInitialized();
  return { userId, isInitialized };
};
