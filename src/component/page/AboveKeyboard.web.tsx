import type { ReactNode } from 'react';

/** Browsers keep the focused field visible. */
export const AboveKeyboard = ({ children }: { children: ReactNode }) => children;
