import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const homeTrials: AreaTrials<'home'> = basisNotDeclared;
