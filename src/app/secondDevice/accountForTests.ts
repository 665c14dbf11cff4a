import type { AreaTrials } from './trialsForTests';

export const accountTrials: AreaTrials<'account'> = { 'account.nickname': undefined };
