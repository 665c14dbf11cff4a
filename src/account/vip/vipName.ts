import type { Translate } from '@/base/texts/translate';

/** A membership level in words: "vip3" is "VIP 3". */
export const vipName = (st: Translate, level = ''): string => {
  if (level === 'mm') return st('vip_market_maker');
  const number = /^vip(\d+)$/.exec(level)?.[1];
  if (number === undefined) return st('vip_none');
  return st('vip_level', { level: number });
};
