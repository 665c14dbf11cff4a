/*
 * Reads the latest recorded freeze and reports its reason, unless the stored timestamp shows that
 * this one or a later one was handled before.
 */
import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { getLatestANRRootReason } from '@/platform/build/lastFreeze';

const key = LocalStorageKey.LAST_REPORTED_ANR_TIMESTAMP;

/** Reports the last time the app didn't respond, if the system has recorded it. */
export const reportANR = async () => {
  const { rootReason, timeStamp } = await getLatestANRRootReason();
  if (rootReason === 'NO_ROOT_REASON') return;
  const reported = await firstValueFrom(LocalStorage.get(key, '0'));
  // Negated, so that it also stops if either time isn't a number: comparisons with `NaN` are
  // false.
  if (!(Number(timeStamp) > Number(reported))) return;
  LocalStorage.set(key, timeStamp);
  const { DataReportTool } = await import('@/base/report/DataReportTool');
  DataReportTool.report_ANR_root_reason(rootReason);
};
