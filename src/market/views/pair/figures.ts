/** Whether a change, as a ratio, is shown as a fall. What reads 0.00% is none. */
export const hasFallen = (change: number): boolean => change <= -0.0001;
