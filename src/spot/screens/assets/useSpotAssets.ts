import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { MainGroupTypeEnum, spotGroups } from '@/wallet/balances/balanceRecords';
import { isCoinDisplayRow } from '@/wallet/balances/displayRows';
import { useBalancesFullSectionList } from '@/wallet/balances/sections';

/**
 * Balances of the spot account with its meme coins, or only those of a `coin` or `group`, by descending value. `undefined` while
 * unknown. `coin` is the name in pairs, which only differs from that in balances for leveraged tokens: BTC3P for BTC3L.
 */
export const useSpotAssets = (coin?: string, group?: MainGroupTypeEnum) => {
  const detail = useBalancesFullSectionList(useLocale(), usePageActive());
  // True once the first page of the group is loaded.
  if (!detail?.isKnown(group ?? MainGroupTypeEnum.spot)) return undefined;
  const groups = group ? [group] : spotGroups;
  const rows = groups
    .flatMap((type) => detail.list.find(({ key }) => key === type)?.data ?? [])
    .filter(isCoinDisplayRow)
    .filter(({ originCoin: nameInPairs }) => coin === undefined || nameInPairs === coin);
  // Further pages can be missing, or the balances are from before the last restart. Then an empty list means nothing.
  if (!rows.length && !detail.isSpotComplete) return undefined;
  return (
    rows
      // A coin in both groups is listed once.
      .filter((row, i) => rows.findIndex((other) => other.coin === row.coin) === i)
      // Despite its name, `price_in_usd` is the value of the balance here.
      .toSorted((a, b) => Number(b.price_in_usd ?? 0) - Number(a.price_in_usd ?? 0))
  );
};
