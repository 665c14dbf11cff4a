import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const earnTrials: AreaTrials<'earn'> = basisNotDeclared;
