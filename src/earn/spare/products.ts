// Spare: data of earn products that no page shows at present. It belongs to the interface of this area, so it is kept.

import { useEffect, useState } from 'react';
import { switchMap, timer } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { useStn } from '@/base/spare/texts';
import { offersPollInterval } from '@/earn/lending/loanOffers';
import { type SLendProduct, StructuredLendApi } from '@/earn/lending/StructuredLendApi';
import { useEarnConfig } from '@/earn/products/earnSettings';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { poll } from '@/network/request/requests';
import { getFsaActivityInfo } from './requests';

type Translate = (id: string, values?: Record<string, string | number>) => string;

/** Time until a deadline, in days or hours. Undefined without a deadline; after it, the text `endedKey`, or an empty one. */
export const remainTime = (
  deadline: number | undefined,
  translate: Translate,
  dayKey: string,
  hourKey: string,
  underAnHourKey: string,
  endedKey?: string,
): string | undefined => {
  if (!deadline) return undefined;
  const remaining = deadline - now();
  if (remaining <= 0) return endedKey ? translate(endedKey) : '';
  const { day, hour } = DateUtils.getTimeLasting(remaining);
  if (day > 0) return translate(dayKey, { day });
  return hour > 0 ? translate(hourKey, { hour }) : translate(underAnHourKey);
};

/** Converts a profit from USD to the user's currency, with its sign. "-" if there is none. */
export const useFinanceProfitDisplay = (value: Numeric | undefined, decimals = 2): string => {
  const { exchangeRate } = useExchangeRate();
  const stn = useStn();
  // The string "0" is a value; the number 0 means that there is none.
  if (!value) return '-';
  const profit = new SafeDecimal(value);
  return `${profit.isNegative() ? '' : '+'}${stn(profit.times(exchangeRate), decimals)}`;
};

/** Period of an arbitrage activity. All flags are false while loading, and if the activity doesn't exist. */
export const useFsaActivityPeriod = (active: boolean, withAuth: boolean, activityKey: string) => {
  const { data, isLoading } = useQuery({
    key: ['earnActivity', activityKey, withAuth],
    queryFn: () => getFsaActivityInfo(activityKey, withAuth),
    enabled: active,
  });
  const activity = data?.[0];
  const isBefore = activity !== undefined && now() < activity.begin_at;
  const isAfter = activity !== undefined && now() > activity.end_at;
  return {
    beginAt: activity?.begin_at,
    endAt: activity?.end_at,
    isBefore,
    isAfter,
    isInActivityPeriod: activity !== undefined && !isBefore && !isAfter,
    loading: isLoading,
  };
};

/**
 * Some products invest only a part of the user's money. Returns this part as a fraction, for investments that were made under
 * earlier terms.
 */
export const useAumRateConfig = () => ({ originRate: useEarnConfig()?.old_aum_rate });

/** Minimum amount of a bonus order ("Bonua" is a misspelling). */
export const useBonuaOrderInvestMin = (active: boolean) => useEarnConfig(active)?.bonus_order_invest_min;

/** Polls a product that a list has loaded already, so the first request is sent after ten seconds. */
export const useProductStatus = (isEnabled: boolean, product_id: string): SLendProduct | undefined => {
  const isPolling = useIsLogin() && isEnabled && product_id !== '';
  const [latest, setLatest] = useState<SLendProduct>();
  useEffect(() => {
    if (!isPolling) return undefined;
    const polling = timer(offersPollInterval)
      .pipe(switchMap(() => poll(offersPollInterval, () => StructuredLendApi.getProductById({ product_id }))))
      .subscribe(setLatest);
    return () => polling.unsubscribe();
  }, [isPolling, product_id]);
  return latest?.product_id === product_id ? latest : undefined;
};
