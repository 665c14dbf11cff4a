import { map, type Observable } from 'rxjs';
import { requestRebate } from '@/account/referral/rebateRequest';
import { defineRecord, id, numberOrNaN, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

const rates = [
  'spotMaker',
  'spotTaker',
  'leverageMaker',
  'leverageTaker',
  'futureMaker',
  'futureTaker',
] as const;
type Rate = (typeof rates)[number];

/**
 * Fees of a level as fractions: 0.001 is 0.1%. `leverage…` fees apply to leveraged tokens. The names are passed because this
 * server doesn't use snake case.
 */
export const readFees = defineRecord({
  level: id(),
  spotMaker: numberOrNaN('spotMaker'),
  spotTaker: numberOrNaN('spotTaker'),
  leverageMaker: numberOrNaN('leverageMaker'),
  leverageTaker: numberOrNaN('leverageTaker'),
  futureMaker: numberOrNaN('futureMaker'),
  futureTaker: numberOrNaN('futureTaker'),
});
type LevelFees = ReturnType<typeof readFees>;
export type FeesWithPercents = LevelFees & Record<`${Rate}Percent`, string>;

const getLevelConfig = (): Observable<LevelFees[]> =>
  requestRebate('/vip/levels/').pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).levels).map(readFees)),
  );

/** Always with three decimals, such as "0.050%". */
const percentOf = (rate: number) =>
  // Without a plus sign, and with trailing zeros.
  NumberCommonUtils.toPercent(new SafeDecimal(rate).times(100), false, false, 3);

export const withPercents = (fees: LevelFees): FeesWithPercents => ({
  ...fees,
  ...(Object.fromEntries(rates.map((rate) => [`${rate}Percent`, percentOf(fees[rate])])) as Record<
    `${Rate}Percent`,
    string
  >),
});

const allLevelFees: ServerQuery<FeesWithPercents[]> = {
  key: ['vipLevelFees'],
  queryFn: () => getLevelConfig().pipe(map((levels) => levels.map(withPercents))),
  staleTime: 10 * minute,
};

const noLevels: FeesWithPercents[] = [];

/** Fees of all levels, in order and by name. Users without a level have the key `none`, with the fees of the lowest level. */
export const useVipLevelConfig = () => {
  const { data: vipLevelFeeConfig = noLevels } = useQuery(allLevelFees);
  const byLevel: Partial<Record<string, FeesWithPercents>> = Object.fromEntries(
    vipLevelFeeConfig.map((fees) => [fees.level, fees]),
  );
  return { vipLevelFeeConfig, vipLevelFeeConfigMap: { ...byLevel, none: byLevel.vip0 } };
};
