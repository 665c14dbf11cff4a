import { formTermsOf } from '@/bot/create/formTerms';
import type { Numeric } from '@/network/number/SafeDecimal';
import { GIRDV3SUPPORTMAXABILITY as maxGridLevels } from './count';

/**
 * Maximum number of grid levels for a VIP level. A number for `key`, such as "grid", in `config` (the server's settings) takes
 * precedence. Otherwise, the maximum for new users also depends on `botType`. While the level is unknown, only the server can
 * reject a number that it doesn't allow.
 */
export const queryGridV3MaxCount = (
  vipLevel: string | undefined,
  key?: string,
  config?: { trade_grid_max_count_config?: Partial<Record<string, Numeric>> },
  botType?: string,
): number => {
  const configured = key ? Number(config?.trade_grid_max_count_config?.[key]) : 0;
  if (configured) return configured;
  // "mm": market makers.
  if (vipLevel === undefined || vipLevel === 'mm') return maxGridLevels;
  const isNewUser = vipLevel === 'none' || vipLevel === 'vip0';
  return isNewUser ? (formTermsOf(botType).levelLimits?.maxForNewUsers ?? 250) : 500;
};
