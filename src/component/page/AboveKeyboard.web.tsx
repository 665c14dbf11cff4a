import type { ReactNode } from 'react';

/** Browsers keep what is typed into in sight. */
export const AboveKeyboard = ({ children }: { children: ReactNode }) => children;
