import { fileURLToPath } from 'node:url';
import { measureInNode } from '../measureInNode';

/** Measures the balances' code as its users get it. */
export const measureWallet = () =>
  measureInNode(fileURLToPath(new URL('./measurements.ts', import.meta.url)), 'dist/benchWallet');
