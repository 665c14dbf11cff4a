import type { AreaTrials } from './trialsForTests';

// `undefined`: price alerts are only created and deleted, so no change by another device matters.
export const marketTrials: AreaTrials<'market'> = { 'market.forget': undefined, 'market.remind': undefined };
