import { kindOf } from '@/bot/kinds/kinds';
import { hosts } from '@/network/request/requests';

/** Public link of a shared bot, such as ".../s/ID?l=en". The first part of the path depends on the bot's type. */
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
