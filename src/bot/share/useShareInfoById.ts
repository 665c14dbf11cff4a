import { useEffect } from 'react';
import { useStr } from '@/base/texts/translate';
import type { SharedOrder } from '@/bot/create/sharedOrder';
import { isNotPublishedError } from '@/bot/published/publishedBot';
import { useCanReadRecords } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { storeInvitation } from '@/share/invitation';
import { sharedBot } from './sharedBot';
import { FEErrorType } from './shareRequests';

interface ShareInfo {
  loading: boolean;
  shareInfo?: SharedOrder;
  errorMsg?: string;
  /** Set if `errorMsg` doesn't explain the problem. */
  error?: unknown;
  /** The bot is no longer shared. */
  isGone?: boolean;
  /** Undefined if a retry can't help. */
  retry?: () => void;
}

/** Loads a shared bot. Guests who open it count as invited by its owner. */
export const useShareInfoById = ({ id = '' }: { id?: string }): ShareInfo => {
  const st = useStr();
  const hasMarkets = useCanReadRecords();
  const isId = /^[\w-]+$/.test(id);
  const { data, error, refetch } = useQuery({ ...sharedBot(id), enabled: hasMarkets && isId });
  const code = data?.share_code;
  // Ignored while the code is undefined.
  useEffect(() => storeInvitation(code, { isFromServer: true }), [code]);
  if (data) return { loading: false, shareInfo: data };
  if (isId && !error) return { loading: true };
  if (!isId || isNotPublishedError(error))
    return { loading: false, errorMsg: st('shared_bot_gone'), isGone: true };
  const isUnsupportedType = isRecord(error) && error.code === FEErrorType.FE_ORDER_TYPE_UNSUPPORT;
  return isUnsupportedType
    ? { loading: false, errorMsg: st('follow_order_type_unsupported_update_app_tips') }
    : {
        loading: false,
        errorMsg: st('grid_futures_share_ratio_fail'),
        error,
        retry: () => void refetch(),
      };
};
