import { useAccountInfo } from '@/account/state/accountHooks';
import type { AccountInfo } from '@/account/state/accountInfo';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { securityItemsOf } from './securityItems';

const levels = {
  high: { text: 'account_setting_security_level_high', color: 'increase' },
  mid: { text: 'account_setting_security_level_mid', color: 'colorWarning' },
  low: { text: 'account_setting_security_level_low', color: 'decrease' },
} as const satisfies Record<string, { text: string; color: keyof Theme }>;

const levelsByFactorCount = [undefined, 'low', 'mid', 'high'] as const;

/** Security level by the number of factors: email address, phone number and authenticator. Undefined without any. */
export const securityLevelOf = (account: AccountInfo) => {
  const count = securityItemsOf(account).filter(({ isBound }) => isBound).length;
  const level = levelsByFactorCount[count];
  return level && { count, level };
};

/** Name and colour of the security level. Undefined if the user has no factor. */
export const useSecurityLevel = () => {
  const st = useStr();
  const theme = useTheme();
  const securityLevel = securityLevelOf(useAccountInfo());
  if (!securityLevel) return undefined;
  const { text, color } = levels[securityLevel.level];
  return { count: securityLevel.count, level: st(text), color: theme[color] };
};
