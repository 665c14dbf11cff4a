/**
 * Event names for analytics, kept as literal types by `as const`.
 */
export const AnalyticsEventKeys = {
  TRADE_LIMIT_VIOLATION: 'futures_create_limit',
  TRADE_LIMIT_VIOLATION_V2: 'futures_create_limit_v2',
} as const;
