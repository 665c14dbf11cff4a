// What earn offers to the other areas.
export { useOriginOrderFromBot, useOriginOrdersFromBot } from './dual/bot/autoHooks';
export { StructuredCopyOrderType } from './dual/bot/autoTerms';
