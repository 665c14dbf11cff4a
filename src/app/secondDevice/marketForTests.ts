import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const marketTrials: AreaTrials<'market'> = basisNotDeclared;
