import { useEffect } from 'react';
import { useStr } from '@/base/texts/translate';
import type { SharedOrder } from '@/bot/create/checks/botQuestions';
import { notFound } from '@/bot/published/publishedBot';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { takeInvitation } from '@/share/invitation';
import { sharedBot } from './sharedBot';
import { FEErrorType } from './shareRequests';

interface ShareInfo {
  loading: boolean;
  shareInfo?: SharedOrder;
  errorMsg?: string;
  /** What has gone wrong, where `errorMsg` doesn't say it all. */
  error?: unknown;
  /** Nobody shares it any more. */
  isGone?: boolean;
  /** Nothing where asking again would not help. */
  retry?: () => void;
}

/** A bot that somebody has shared. A guest who sees it was invited by them. */
export const useShareInfoById = ({ id = '' }: { id?: string }): ShareInfo => {
  const st = useStr();
  // Its settings are prices, which are read with the decimals of their pair.
  const hasMarkets = useSymbolAll().symbolMap.size > 0;
  const isId = /^[\w-]+$/.test(id);
  const { data, error, refetch } = useQuery({ ...sharedBot(id), enabled: hasMarkets && isId });
  const code = data?.share_code;
  useEffect(() => takeInvitation(code), [code]);
  if (data) return { loading: false, shareInfo: data };
  if (isId && !error) return { loading: true };
  if (!isId || (isRecord(error) && error.code === notFound))
    return { loading: false, errorMsg: st('shared_bot_gone'), isGone: true };
  const isUnknown = isRecord(error) && error.code === FEErrorType.FE_ORDER_TYPE_UNSUPPORT;
  return isUnknown
    ? { loading: false, errorMsg: st('follow_order_type_unsupported_update_app_tips') }
    : {
        loading: false,
        errorMsg: st('grid_futures_share_ratio_fail'),
        error,
        retry: () => void refetch(),
      };
};
