import { stringEnum } from '@/network/stringEnum';

// Terms of trigger orders

export const TriggerTriggerType = { tp: 'tp', sl: 'sl', trailing: 'trailing', cond: 'cond_order' } as const;
export type TriggerTriggerType = (typeof TriggerTriggerType)[keyof typeof TriggerTriggerType];

export const TriggerOrderStatus = { OPEN: 'open', CANCELED: 'canceled', CLOSED: 'closed' } as const;
export type TriggerOrderStatus = (typeof TriggerOrderStatus)[keyof typeof TriggerOrderStatus];
export const TriggerOrderState = stringEnum('WAITING', 'SUBMITTED', 'CANCELED', 'REJECTED', 'TRIGGERED');
export type TriggerOrderState = keyof typeof TriggerOrderState;

export const TriggerType = stringEnum('GREATER_EQUAL', 'LESS_EQUAL', 'TRAILING_UP_BACK', 'TRAILING_DOWN_REV');
export type TriggerType = keyof typeof TriggerType;

/** Price that activates the trigger. */
export const TriggerPriceType = { LAST_PRICE: 'LASTPRICE', MARK_PRICE: 'MARKPRICE' } as const;
export type TriggerPriceType = (typeof TriggerPriceType)[keyof typeof TriggerPriceType];

/** Tabs of trigger lists: plain triggers, take-profits and stop-losses, and trailing stops. */
export const TriggerModeUI = stringEnum('NORMAL', 'TP_SL', 'TRACK_BACK');
export type TriggerModeUI = keyof typeof TriggerModeUI;
/** Unit of a trailing stop's distance: price or rate. */
export const TriggerCallBackType = stringEnum('CALLBACK_RANGE', 'CALLBACK_RATE');
export type TriggerCallBackType = keyof typeof TriggerCallBackType;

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
export const TrendOrderMonitorType = { le: 'LESS_EQUAL', ge: 'GREATER_EQUAL' } as const;
export type TrendOrderMonitorType = (typeof TrendOrderMonitorType)[keyof typeof TrendOrderMonitorType];
