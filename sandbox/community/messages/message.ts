// Describes the messages of the simulated exchange.

/** Message groups, in the order in which the app shows them. Its `MessageSettingType` explains them. */
export const messageGroups = [
  'announcement',
  'system_msg',
  'activity_msg',
  'future_trade',
  'bot_msg',
  'hot_copy',
  'copy_motion',
  'financial_motion',
  'market_remind',
  'account_operation',
  'interaction_msg',
  'extra',
  'trelm_tx_switch',
  'velkor_card',
] as const;
export type MessageGroup = (typeof messageGroups)[number];

export interface Message {
  id: string;
  group: MessageGroup;
  title: string;
  content: string;
  /** Milliseconds. */
  time: number;
  /** Page that the message opens, with its parameters. */
  uri?: { page: string } & Record<string, string>;
}
