import { type Data, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** Types of messages. Lists, unread counts and settings are grouped by them; the titles are in `message_center_title_…`. */
export const MessageSettingType = {
  announcement: 'announcement',
  system_msg: 'system_msg',
  activity_msg: 'activity_msg',
  future_trade: 'future_trade',
  bot_msg: 'bot_msg',
  /** Bots worth copying. */
  hot_copy: 'hot_copy',
  /** The user's copied bots. */
  copy_motion: 'copy_motion',
  /** Earn products. */
  financial_motion: 'financial_motion',
  market_remind: 'market_remind',
  account_operation: 'account_operation',
  /** Messages from the community. */
  interaction_msg: 'interaction_msg',
  /** Messages of no other type. */
  extra: 'extra',
  /** Messages from the on-chain wallet. */
  trelm_tx_switch: 'trelm_tx_switch',
  velkor_card: 'velkor_card',
} as const;
export type MessageSettingType = keyof typeof MessageSettingType;

/** Returns false for types that this version of the app doesn't know. */
export const isMessageType = (type: unknown): type is MessageSettingType =>
  typeof type === 'string' && Object.hasOwn(MessageSettingType, type);

export interface Message {
  id: string;
  title: string;
  content: string;
  /** Target of an announcement: a web address, or the name of a page. */
  location?: string;
  /** Page that other messages open, with its parameters: `{ page: 'SpotCoinOverView', coin: 'BTC' }`. */
  uri?: Data;
  isRead: boolean;
  /** Milliseconds. */
  time: number;
}

export const toMessage = (data: Data): Message => ({
  id: toOptionalText(data.message_id) ?? '',
  title: toOptionalText(data.title) ?? '',
  content: toOptionalText(data.content) ?? '',
  location: toOptionalText(data.location),
  uri: isRecord(data.uri) ? data.uri : undefined,
  isRead: toTimestamp(data.read_timestamp) > 0,
  time: toTimestamp(data.create_timestamp),
});

/** Converts an announcement. `readUntil`: when the user last opened the list of announcements. */
export const announcementToMessage =
  (readUntil: number) =>
  (data: Data): Message => ({
    id: toOptionalText(data.content_id) ?? '',
    title: toOptionalText(data.title) ?? '',
    content: toOptionalText(data.summary) ?? toOptionalText(data.content) ?? '',
    location: toOptionalText(data.location),
    isRead: toTimestamp(data.timestamp) <= readUntil,
    time: toTimestamp(data.timestamp),
  });
