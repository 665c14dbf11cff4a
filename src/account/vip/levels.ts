import { useAccountInfo } from '@/account/state/accountHooks';
import type { AccountInfo } from '@/account/state/accountInfo';
import { MembershipInfo } from './MembershipInfo';

type Member = Pick<AccountInfo, 'membership'>;

export const topVipLevelIndex = 10;
const topVipLevel = MembershipInfo.vip10;

const numberOf = (level: string) => Number(/\d+/.exec(level)?.[0] ?? 0);
const levelAt = (number: number): MembershipInfo =>
  MembershipInfo[`vip${number}` as MembershipInfo] ?? topVipLevel;

/** Market makers stand beside the numbered levels: nothing lies above them either. */
const isHighestVip = (level: string) => level === MembershipInfo.mm || numberOf(level) >= topVipLevelIndex;

const currentVipLevel = ({ membership }: Member): string => membership?.vipLevel ?? MembershipInfo.vip0;

export const nextVipLevel = (member: Member): string => {
  const current = currentVipLevel(member);
  if (current === MembershipInfo.mm) return current;
  return isHighestVip(current) ? topVipLevel : levelAt(numberOf(current) + 1);
};

/** Whether the user has a level above the start. */
export const isVip = (member: Member) => currentVipLevel(member) !== MembershipInfo.vip0;

/** The signed-in user's level, and the one above it, if there is one. Neither is told until it is known. */
export const useVipLevel = () => {
  const account = useAccountInfo();
  const current = account.membership?.isAssumed ? undefined : account.membership?.vipLevel;
  return { current, next: current && !isHighestVip(current) ? nextVipLevel(account) : undefined };
};
