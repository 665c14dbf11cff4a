import type { AreaTrials } from './trialsForTests';

export const marketTrials: AreaTrials<'market'> = { 'market.forget': undefined, 'market.remind': undefined };
