// What earn offers to the other areas.
export { useOriginOrderFromBot, useOriginOrdersFromBot } from './dual/auto/autoHooks';
export { StructuredCopyOrderType } from './dual/auto/autoTerms';
