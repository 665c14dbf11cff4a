import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';

/** Returns whether the user has early access to tokens of American stocks. */
export const useUsTokenVipRange = (): boolean => useAppWhiteListInfo().us_token_vip_range === true;
