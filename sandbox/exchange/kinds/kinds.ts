import type { Kind } from '../holdings';
import { spotGrid } from './spotGrid';

/** Every bot that can be started here. */
export const kinds: readonly Kind[] = [
  spotGrid('gridV3'),
  spotGrid('gridV4'),
  spotGrid('grid_v5'),
  spotGrid('grid'),
  spotGrid('gridClassic'),
  spotGrid('gridPro'),
];
