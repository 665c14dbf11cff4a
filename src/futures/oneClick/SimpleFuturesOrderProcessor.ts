import {
  isMaintPriceValid,
  mergeOrderDataToList,
  useActiveOrderList,
  useListenOrderStatusChange,
  useOrderDetails,
  useTpslRecords,
} from './orderLists';
import { usePositionLimit } from './usePositionLimit';

/** One-click orders as they change. */
export const SimpleFuturesOrderProcessor = {
  useListenOrderStatusChange,
  mergeOrderDataToList,
  useActiveOrderList,
  useOrderDetails,
  useTpslRecords,
  isMaintPriceValid,
  usePositionLimit,
};
