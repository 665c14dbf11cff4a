import type { AreaTrials } from './trialsForTests';

// `undefined`: the new name replaces any other, so there is nothing to test.
export const accountTrials: AreaTrials<'account'> = { 'account.nickname': undefined };
