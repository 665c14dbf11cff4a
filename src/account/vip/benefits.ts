import { map } from 'rxjs';
import {
  type Data,
  defineRecord,
  text,
  toNumberOrZero,
  toOptionalNumber,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';
import { topVipLevelIndex } from './levels';

/**
 * What a VIP level requires, and the lower trading fees that it gives. All rates and discounts are fractions: a rate of 0.0005 is
 * 0.05%, and a discount of 0.2 is 20%.
 */
interface LevelBenefits {
  /** Number of the VIP level. Undefined for market makers. */
  level?: number;
  /** Trading volume in dollars that the level requires. */
  volume_require?: number;
  /** Maker fee rate for spot pairs. */
  spot: string;
  /** Discount on the trading fees for spot pairs. */
  spotDiscount: number;
  /** Maker fee rate for leveraged tokens. */
  leverage: string;
  /** Discount on the trading fees for leveraged tokens. */
  leverageDiscount?: number;
}

/** The server calls "vip3" "vip_3". Undefined for unknown levels. */
const serverNameOf = (level: string): string | undefined => {
  if (level === 'mm') return level;
  const levelNumber = /^vip(\d+)$/.exec(level)?.[1];
  const isKnown = levelNumber !== undefined && Number(levelNumber) <= topVipLevelIndex;
  return isKnown ? `vip_${levelNumber}` : undefined;
};

/** Finds the record of a level such as "vip3" or "mm". */
const getVipLevelBenefits = (level: string, benefitsByLevel: Data): Data | undefined => {
  const name = serverNameOf(level);
  const record = name && benefitsByLevel[name];
  return isRecord(record) ? record : undefined;
};

/** Maker fee rates of levels for which the server sends none. */
const defaultRates = { spot: '0.0005', leveragedTokens: '0.001' };

/** The fields that numbered levels and market makers have in common. */
const toCommonBenefits = (benefits: Data) => ({
  volume_require: toOptionalNumber(benefits.volume_require),
  // A rate of 0 is valid, and isn't replaced.
  spot: toOptionalText(benefits.spot_maker_fee_rate) ?? defaultRates.spot,
  leverage: toOptionalText(benefits.leveraged_tokens_maker_fee_rate) ?? defaultRates.leveragedTokens,
});

/** Parses the published levels, which are JSON within a string. */
export const readDiscounts = (json: string): Partial<Record<string, LevelBenefits>> => {
  const levels = toRecordOrEmpty(toRecordOrEmpty(parseStored<unknown>(json)).vip_level_benefits);
  const numberedLevels = Array.from({ length: topVipLevelIndex + 1 }, (_, level) => {
    const benefits = getVipLevelBenefits(`vip${level}`, levels);
    if (!benefits) return [];
    const { spot_discount, leverage_discount } = benefits;
    return [
      [
        `vip${level}`,
        {
          ...toCommonBenefits(benefits),
          level,
          spotDiscount: toNumberOrZero(spot_discount),
          leverageDiscount: toNumberOrZero(leverage_discount),
        },
      ],
    ];
  });
  const marketMaker = getVipLevelBenefits('mm', levels) ?? {};
  return {
    ...Object.fromEntries(numberedLevels.flat()),
    mm: {
      ...toCommonBenefits(marketMaker),
      // Market makers have the full discount unless the server sends another one.
      spotDiscount: toNumberOrZero(marketMaker.spot_discount) || 1,
      leverageDiscount: toOptionalNumber(marketMaker.leverage_discount),
    },
  };
};

const readSettings = defineRecord({ vip_level_benefits: text() });

const benefitsText: ServerQuery<ReturnType<typeof readSettings>> = {
  key: ['vipBenefits'],
  queryFn: () =>
    Network.get({ url: `${getHostConfig().stakingHost}/aum_rate_config`, authType: AuthType.Access }).pipe(
      map(readSettings),
    ),
  staleTime: 10 * minute,
};

/** Discounts by level, such as "vip3" or "mm" (market makers). Undefined while loading or not `enabled`. */
export const useVipDiscountInfo = (enabled = true) => {
  const json = useQuery({ ...benefitsText, enabled }).data?.vip_level_benefits;
  return enabled && json ? readDiscounts(json) : undefined;
};
