import { ExchangeOrderType } from '@/base/trade/orderTypes';

const botTexts = {
  title: 'grid_v4_share_order',
  /** Shown if users of the bot never pay a profit share. */
  noShare: 'share_settings_no_share',
  link: 'share_settings_link',
  /** Shown if the bot is itself a copy: its leader sets the terms. */
  copy: 'share_settings_copy',
  inviteOnly: 'share_settings_invite_only',
  done: 'bot_publish_done',
} as const;

const positionTexts = {
  title: 'share_position',
  noShare: 'share_position_no_share',
  link: 'share_position_link',
  copy: 'share_position_copy',
  inviteOnly: 'share_position_invite_only',
  done: 'share_position_done',
} as const;

/** Texts for sharing a bot. One-click positions have their own, as users don't know them as bots. */
export const shareTextsOf = (type: string) =>
  type === ExchangeOrderType.futuresLite ? positionTexts : botTexts;
