import { useAccountInfo } from '@/account/state/accountHooks';
import type { AccountInfo } from '@/account/state/accountInfo';
import { MembershipInfo } from './MembershipInfo';

type Member = Pick<AccountInfo, 'membership'>;

export const topVipLevelIndex = 10;
const topVipLevel = MembershipInfo.vip10;

const numberOf = (level: string) => Number(/\d+/.exec(level)?.[0] ?? 0);
const levelAt = (number: number): MembershipInfo =>
  MembershipInfo[`vip${number}` as MembershipInfo] ?? topVipLevel;

/** No level is higher than that of market makers. */
const isHighestVip = (level: string) => level === MembershipInfo.mm || numberOf(level) >= topVipLevelIndex;

const currentVipLevel = ({ membership }: Member): string => membership?.vipLevel ?? MembershipInfo.vip0;

/** The level above the user's, or the highest one. Market makers keep theirs. */
export const nextVipLevel = (member: Member): string => {
  const current = currentVipLevel(member);
  if (current === MembershipInfo.mm) return current;
  return isHighestVip(current) ? topVipLevel : levelAt(numberOf(current) + 1);
};

/** Whether the user has a higher level than the default. */
export const isVip = (member: Member) => currentVipLevel(member) !== MembershipInfo.vip0;

/**
 * The signed-in user's level and the next one. Both are undefined until the level is loaded: an assumed one is only for
 * calculating fees. The next one is also undefined at the highest level.
 */
export const useVipLevel = () => {
  const account = useAccountInfo();
  const current = account.membership?.isAssumed ? undefined : account.membership?.vipLevel;
  return { current, next: current && !isHighestVip(current) ? nextVipLevel(account) : undefined };
};
