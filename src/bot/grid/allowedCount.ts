import { formTermsOf } from '@/bot/create/formTerms';
import type { Numeric } from '@/network/number/SafeDecimal';
import { GIRDV3SUPPORTMAXABILITY } from './count';

/**
 * Maximum number of grid levels for a VIP level. A number for `key`, such as "grid", in `config` (the server's settings) takes
 * precedence. Otherwise, the maximum for new users also depends on `botType`.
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
