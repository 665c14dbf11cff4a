import type { Translate } from '@/base/texts/translate';

/** A membership level in words: "vip3" is "VIP 3". One that isn't known yet is dashes. */
export const vipName = (st: Translate, level?: string): string => {
  if (!level) return '--';
  if (level === 'mm') return st('vip_market_maker');
  const number = /^vip(\d+)$/.exec(level)?.[1];
  if (number === undefined) return st('vip_none');
  return st('vip_level', { level: number });
};
