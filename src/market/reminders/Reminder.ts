/** What is waited for: a price, or a change within 24 hours. */
export const reminderTypes = ['price_above', 'price_below', 'rise', 'fall'] as const;
export type ReminderType = (typeof reminderTypes)[number];

/** Asks to be told when a pair's price reaches a level. */
export interface NewReminder {
  base: string;
  quote: string;
  type: ReminderType;
  /** A price, or a percentage: decimal text. */
  value: string;
  /** Tells each time, not only the first. */
  repeat: boolean;
}

export interface Reminder extends NewReminder {
  id: string;
  /** In milliseconds. */
  created_at: number;
}

/** By which ways the user wants to be told. */
export interface RemindUserConf {
  push: boolean;
  email: boolean;
}
