import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import type { FuturesPosition } from '@/futures/account/customAsset';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { openRecordSheet } from './openRecordSheet';

// Links to the records where users can check the result of a change whose outcome is unknown.

type RecordLink = NonNullable<SuccessMessage['next']>;

export const positionRecordLink = ({ position_id, isolated_mode: mode }: FuturesPosition): RecordLink => ({
  text: $st('position_look'),
  open: () => openRecordSheet({ position_id, isHistory: false, mode }),
});

export const oneClickRecordLink = ({ hm_order_id: orderId }: OneClickOrder): RecordLink => ({
  text: $st('position_look'),
  open: () => navigate('SimpleFutureDetail', { orderId }),
});
