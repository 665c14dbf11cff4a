import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const futuresTrials: AreaTrials<'futures'> = basisNotDeclared;
