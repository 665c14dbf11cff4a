import { map } from 'rxjs';
import { countOf, type Data, dataOf, defineRecord, numberOf, text, textOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';
import { topVipLevelIndex } from './levels';

/** What a level takes and gives. Discounts are shares: 0.2 is 20 %. */
interface LevelDiscount {
  /** Market makers have none. */
  level?: number;
  volume_require?: number;
  spot: string;
  spotDiscount: number;
  leverage: string;
  leverageDiscount?: number;
}

/** The record of a level, "vip3" or "mm", among those of all. */
const getVipLevelBenefits = (level: string, all: Data): Data | undefined => {
  const number = /^vip(\d+)$/.exec(level)?.[1];
  const isKnown = number !== undefined && Number(number) <= topVipLevelIndex;
  const record = isKnown ? all[`vip_${number}`] : level === 'mm' ? all.mm : undefined;
  return isRecord(record) ? record : undefined;
};

/** A rate of 0 is one: only a missing one is replaced. */
const rateOr = (standard: string, rate: unknown) => textOf(rate) ?? standard;

const toDiscount = (benefits: Data) => ({
  volume_require: countOf(benefits.volume_require),
  spot: rateOr('0.0005', benefits.spot_maker_fee_rate),
  leverage: rateOr('0.001', benefits.leveraged_tokens_maker_fee_rate),
});

/** What each level takes and gives, from the text that the exchange publishes. */
export const readDiscounts = (published: string): Partial<Record<string, LevelDiscount>> => {
  const levels = dataOf(dataOf(parseStored<unknown>(published)).vip_level_benefits);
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
          spotDiscount: numberOf(spot_discount),
          leverageDiscount: numberOf(leverage_discount),
        },
      ],
    ];
  });
  const maker = getVipLevelBenefits('mm', levels) ?? {};
  return {
    ...Object.fromEntries(numbered.flat()),
    mm: {
      ...toDiscount(maker),
      spotDiscount: numberOf(maker.spot_discount) || 1,
      leverageDiscount: countOf(maker.leverage_discount),
    },
  };
};

const readSettings = defineRecord({ vip_level_benefits: text() });

const benefitsText: Question<ReturnType<typeof readSettings>> = {
  key: ['vipBenefits'],
  ask: () =>
    Network.get({ url: `${getHostConfig().stakingHost}/aum_rate_config`, authType: AuthType.Access }).pipe(
      map(readSettings),
    ),
  freshFor: 10 * minute,
};

/** Nothing until it is known. */
export const useVipDiscountInfo = (enabled = true) => {
  const published = useQuery({ ...benefitsText, enabled }).data?.vip_level_benefits;
  return enabled && published ? readDiscounts(published) : undefined;
};
