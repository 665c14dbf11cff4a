import type { ReactNode } from 'react';

/** Moves its content above the keyboard on phones. Does nothing here, as browsers keep the focused field visible. */
export const AboveKeyboard = ({ children }: { children: ReactNode }) => children;
