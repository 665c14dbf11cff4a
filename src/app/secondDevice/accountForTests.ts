import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const accountTrials: AreaTrials<'account'> = basisNotDeclared;
