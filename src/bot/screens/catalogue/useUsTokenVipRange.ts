import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';

/** Whether the user may trade tokens of American stocks wherever they are offered to a few first. */
export const useUsTokenVipRange = (): boolean => useAppWhiteListInfo().us_token_vip_range === true;
