import { getHostConfig } from '@/network/host/HostConfigManager';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';
import { topVipLevelIndex } from './levels';

type Benefits = Record<string, unknown>;

/** What a level takes and gives. Discounts are shares: 0.2 is 20 %. */
interface LevelDiscount {
  /** Market makers have none. */
  level?: number;
  volume_require: unknown;
  spot: string;
  spotDiscount: unknown;
  leverage: string;
  leverageDiscount: unknown;
}

/** The record of a level, "vip3" or "mm", among those of all. */
const getVipLevelBenefits = (level: string, all: Benefits): Benefits | undefined => {
  const number = /^vip(\d+)$/.exec(level)?.[1];
  const isKnown = number !== undefined && Number(number) <= topVipLevelIndex;
  const record = isKnown ? all[`vip_${number}`] : level === 'mm' ? all.mm : undefined;
  return isRecord(record) ? record : undefined;
};

/** A rate of 0 is one: only a missing one is replaced. */
const rateOr = (standard: string, rate: unknown) =>
  rate === undefined || rate === null || rate === '' ? standard : String(rate);

const toDiscount = (benefits: Benefits) => ({
  volume_require: benefits.volume_require,
  spot: rateOr('0.0005', benefits.spot_maker_fee_rate),
  leverage: rateOr('0.001', benefits.leveraged_tokens_maker_fee_rate),
});

/** What each level takes and gives, from the text that the exchange publishes. */
export const readDiscounts = (text: string): Partial<Record<string, LevelDiscount>> => {
  const parsed = parseStored<unknown>(text);
  const levels = isRecord(parsed) && isRecord(parsed.vip_level_benefits) ? parsed.vip_level_benefits : {};
  const numbered = Array.from({ length: topVipLevelIndex + 1 }, (_, level) => {
    const benefits = getVipLevelBenefits(`vip${level}`, levels);
    if (!benefits) return [];
    const { spot_discount, leverage_discount } = benefits;
    return [
      [
        `vip${level}`,
        {
          ...toDiscount(benefits),
          level,
          spotDiscount: spot_discount || 0,
          leverageDiscount: leverage_discount || 0,
        },
      ],
    ];
  });
  const maker = getVipLevelBenefits('mm', levels) ?? {};
  return {
    ...Object.fromEntries(numbered.flat()),
    mm: {
      ...toDiscount(maker),
      spotDiscount: maker.spot_discount || 1,
      leverageDiscount: maker.leverage_discount,
    },
  };
};

const benefitsText: Question<{ vip_level_benefits?: string }> = {
  key: ['vipBenefits'],
  ask: () =>
    Network.get({ url: `${getHostConfig().stakingHost}/aum_rate_config`, authType: AuthType.Access }),
  freshFor: 600_000,
};

/** Nothing until it is known. */
export const useVipDiscountInfo = (enabled = true) => {
  const text = useQuery({ ...benefitsText, enabled }).data?.vip_level_benefits;
  return enabled && text ? readDiscounts(text) : undefined;
};
