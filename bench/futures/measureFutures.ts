/*
 * Passes the `measurements.ts` beside it to `measureInNode`, with its own output path.
 */
import { fileURLToPath } from 'node:url';
import { measureInNode } from '../measureInNode';

export const measureFutures = () =>
  measureInNode(fileURLToPath(new URL('./measurements.ts', import.meta.url)), 'dist/benchFutures');
