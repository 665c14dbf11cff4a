import { tap } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { type CmcInfo, getCmcInfo } from './coinCapRequests';

/** Query key, to refresh the market capitalization. */
export const cmcInfoKey = ['market value'];
const storageKey = 'KEY_CMC_CACHE';
const staleTime = 5 * minute;

const requestInfo = () => getCmcInfo().pipe(tap((info) => LocalStorage.setObject(storageKey, info)));

/** Market capitalization of all coins together, requested while `active`. Until the first response, the value stored by the last one. */
export default function useCmcInfo(active: boolean): CmcInfo | undefined {
  const stored = useQuery({
    key: ['stored market value'],
    queryFn: () => LocalStorage.getObject<CmcInfo>(storageKey),
  });
  const fresh = useQuery({ key: cmcInfoKey, queryFn: requestInfo, enabled: active, staleTime });
  return fresh.data ?? stored.data;
}
