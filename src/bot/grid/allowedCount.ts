import { formTermsOf } from '@/bot/create/formTerms';
import type { Numeric } from '@/network/number/SafeDecimal';
import { GIRDV3SUPPORTMAXABILITY } from './count';

/**
 * Maximum number of levels for a user's VIP level. The number in `config`, which the server sends, takes precedence, if it has an
 * entry for `key`, such as "grid". `botType` only matters without one, for new users.
 */
export const queryGridV3MaxCount = (
  vipLevel: string,
  key?: string,
  config?: { trade_grid_max_count_config?: Partial<Record<string, Numeric>> },
  botType?: string,
): number => {
  const configured = key ? Number(config?.trade_grid_max_count_config?.[key]) : 0;
  if (configured) return configured;
  // Market makers.
  if (vipLevel === 'mm') return GIRDV3SUPPORTMAXABILITY;
  const isNewUser = vipLevel === 'none' || vipLevel === 'vip0';
  return isNewUser ? (formTermsOf(botType).lines?.maxForNewUsers ?? 250) : 500;
};
