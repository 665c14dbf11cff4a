import type { Translate } from '@/base/texts/translate';
import { toDecimalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Short name of a level: "vip3" is "VIP 3". "--" while loading, "No VIP level yet" for levels that accounts never have ("svip").
 * The VIP page shows a longer title for the user's own level: see `getUserVipTitle`.
 */
export const vipName = (st: Translate, level?: string): string => {
  if (!level) return '--';
  if (level === 'mm') return st('vip_market_maker');
  const number = /^vip(\d+)$/.exec(level)?.[1];
  if (number === undefined) return st('vip_none');
  return st('vip_level', { level: number });
};

interface LevelBenefits {
  level?: number;
  /** Fraction of the fee: 0.2 is 20%. */
  spotDiscount?: unknown;
}

const percentOf = (share: unknown) => {
  const percent = new SafeDecimal(toDecimalText(share)).times(100);
  return percent.isNaN() ? '--' : `${percent.toFixed()}%`;
};

/** Title and description of a level, also for "vip" and "svip", which no account has. Empty if the level is unknown. */
const levelTexts = (
  st: Translate,
  level: string,
  benefits?: LevelBenefits,
): [title: string, text: string] => {
  switch (level) {
    case 'vip':
      return [st('velkor_vip_info_title'), st('velkor_vip_info_desc')];
    case 'vip0':
      return [st('velkor_vip_custom_inactive_title'), st('velkor_vip_custom_inactive_desc')];
    case 'svip':
      return [st('velkor_svip_info_title'), st('velkor_svip_info_desc')];
    case 'mm':
      return [st('velkor_mm_info_title'), st('velkor_mm_info_desc')];
    default:
      if (!/^vip([1-9]|10)$/.test(level)) return ['', ''];
      return [
        st('velkor_vip_custom_info_title', { vip: benefits?.level ?? '' }).trim(),
        st('velkor_vip_new_custom_info_desc', { spot_discount: percentOf(benefits?.spotDiscount) }),
      ];
  }
};

export const getUserVipTitle = (...args: Parameters<typeof levelTexts>): string => levelTexts(...args)[0];
export const getUserVipDesc = (...args: Parameters<typeof levelTexts>): string => levelTexts(...args)[1];
