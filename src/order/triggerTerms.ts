import { stringEnum } from '@/network/stringEnum';

// Terms of trigger orders

/** Kind of trigger that has placed an order, in records of a position's orders. */
export const TriggerTriggerType = { tp: 'tp', sl: 'sl', trailing: 'trailing', cond: 'cond_order' } as const;
export type TriggerTriggerType = (typeof TriggerTriggerType)[keyof typeof TriggerTriggerType];

/** Whether a trigger order is open. The more precise `TriggerOrderState` also says how it has ended. */
export const TriggerOrderStatus = { OPEN: 'open', CANCELED: 'canceled', CLOSED: 'closed' } as const;
export type TriggerOrderStatus = (typeof TriggerOrderStatus)[keyof typeof TriggerOrderStatus];
/** WAITING: a trailing stop that hasn't reached its activation price. SUBMITTED: the trigger is active. */
export const TriggerOrderState = stringEnum('WAITING', 'SUBMITTED', 'CANCELED', 'REJECTED', 'TRIGGERED');
export type TriggerOrderState = keyof typeof TriggerOrderState;

/**
 * Price change that triggers the order. The last two are for trailing stops: TRAILING_UP_BACK follows a rising price and triggers
 * when it falls back, TRAILING_DOWN_REV is the opposite.
 */
export const TriggerType = stringEnum('GREATER_EQUAL', 'LESS_EQUAL', 'TRAILING_UP_BACK', 'TRAILING_DOWN_REV');
export type TriggerType = keyof typeof TriggerType;

/** Price that activates the trigger. */
export const TriggerPriceType = { LAST_PRICE: 'LASTPRICE', MARK_PRICE: 'MARKPRICE' } as const;
export type TriggerPriceType = (typeof TriggerPriceType)[keyof typeof TriggerPriceType];

/** Tabs of trigger lists: plain triggers, take-profits and stop-losses, and trailing stops. */
export const TriggerModeUI = stringEnum('NORMAL', 'TP_SL', 'TRACK_BACK');
export type TriggerModeUI = keyof typeof TriggerModeUI;
/** Unit of a trailing stop's distance: an amount in the quote coin (RANGE), or a fraction of the price (RATE). */
export const TriggerCallBackType = stringEnum('CALLBACK_RANGE', 'CALLBACK_RATE');
export type TriggerCallBackType = keyof typeof TriggerCallBackType;

/**
 * States of trend orders, which trigger at a line that the user has drawn into the chart. Orders are open while they are
 * `prepare`, `waiting` or `running`.
 */
export const TrendOrderStatus = stringEnum(
  'prepare',
  'canceled',
  'rejected',
  'triggered',
  'waiting',
  'running',
  'canceling',
);
export type TrendOrderStatus = keyof typeof TrendOrderStatus;
/** Whether the price has to fall (`le`) or to rise (`ge`) to the line. */
export const TrendOrderMonitorType = { le: 'LESS_EQUAL', ge: 'GREATER_EQUAL' } as const;
export type TrendOrderMonitorType = (typeof TrendOrderMonitorType)[keyof typeof TrendOrderMonitorType];
