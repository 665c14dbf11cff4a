// What spot trading offers to other areas.

export { useEditSpotOrder, useSpotSlippageLogic } from './oneClick/spotForm';
export { useSpotLiteActiveOrders, useSpotLiteHistoryOrders } from './oneClick/spotLiteOrders';
