import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { isCoinDisplayRow, useBalancesFullSectionList } from '@/wallet/balances/sections';

/** Balances of a group, or of one coin in it, by descending value. `undefined` while unknown. */
export const useSpotAssets = (coin?: string, group: MainGroupTypeEnum = MainGroupTypeEnum.spot) => {
  const detail = useBalancesFullSectionList(useLocale(), usePageActive());
  if (!detail?.isKnown(group)) return undefined;
  const section = detail.list.find(({ key }) => key === group);
  return (
    (section?.data ?? [])
      .filter(isCoinDisplayRow)
      .filter(({ originCoin }) => coin === undefined || originCoin === coin)
      // Despite its name, `price_in_usd` is the value of the balance here.
      .toSorted((a, b) => Number(b.price_in_usd ?? 0) - Number(a.price_in_usd ?? 0))
  );
};
