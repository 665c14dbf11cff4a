// What spot trading offers to other areas.

export { useSpotSlippageLogic } from './oneClick/spotForm';
export { useSpotLiteActiveOrders, useSpotLiteHistoryOrders } from './oneClick/spotLiteOrders';
