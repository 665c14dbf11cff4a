import type { AreaTrials } from './trialsForTests';

// `undefined`: the form for the name needs no trial with a second device, as a new name replaces any other.
export const accountTrials: AreaTrials<'account'> = { 'account.nickname': undefined };
