import { ExchangeOrderType } from '@/base/trade/orderTypes';

const botTexts = {
  title: 'grid_v4_share_order',
  waysToShare: 'order_share_sheet_title',
  link: 'share_settings_link',
  inviteOnly: 'share_settings_invite_only',
  done: 'bot_publish_done',
} as const;

const positionTexts = {
  title: 'share_position',
  waysToShare: 'share_position',
  link: 'share_position_link',
  inviteOnly: 'share_position_invite_only',
  done: 'share_position_done',
} as const;

/** Texts for sharing a bot. One-click positions have their own, as users don't know them as bots. */
export const shareTextsOf = (type: string) =>
  type === ExchangeOrderType.futuresLite ? positionTexts : botTexts;
