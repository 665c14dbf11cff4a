/** Conditions of price alerts: a price, or a change within 24 hours. */
export const reminderTypes = ['price_above', 'price_below', 'rise', 'fall'] as const;
export type ReminderType = (typeof reminderTypes)[number];

/** A price alert that the user creates. */
export interface NewReminder {
  base: string;
  quote: string;
  type: ReminderType;
  /**
   * Price or percentage, as a decimal string. Prices are those of the traded pair: for coin-margined pairs, the inverse of the
   * displayed price, so that rising and falling are swapped.
   */
  value: string;
  /** Notifies each time, not only the first. */
  repeat: boolean;
}

export interface Reminder extends NewReminder {
  id: string;
  /** Milliseconds. */
  created_at: number;
}

/** How the user wants to be notified. */
export interface RemindUserConf {
  push: boolean;
  email: boolean;
}
