/** The two explanations of a reset. */
export enum ResetTipIndex {
  resetTip,
  resetQuestion,
}
