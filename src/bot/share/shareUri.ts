import { hosts } from '@/network/request/ask';
import { kindOf } from '@/trade_api/kinds/kinds';

/** The link of a bot that its owner shares. */
export const getShareUriBySharedId = ({
  sharedId,
  locale,
  orderType,
}: {
  sharedId: string;
  locale?: string;
  orderType: string;
}): string =>
  `${hosts().shareHost}/${kindOf(orderType)?.sharedUnder ?? 's'}/${encodeURIComponent(sharedId)}${locale ? `?l=${locale}` : ''}`;
