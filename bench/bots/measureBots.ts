/*
 * Passes the neighbouring `measurements.ts` to `measureInNode`, with its own output path.
 */
import { fileURLToPath } from 'node:url';
import { measureInNode } from '../measureInNode';

export const measureBots = () =>
  measureInNode(fileURLToPath(new URL('./measurements.ts', import.meta.url)), 'dist/benchBots');
