import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const rewardsTrials: AreaTrials<'rewards'> = basisNotDeclared;
