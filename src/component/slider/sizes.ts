/** Diameter of a slider's thumb in pixels, like all sizes here. */
export const SliderBigBallSize = 14;
/** Diameter of the marks on the track. */
export const SliderSmallBallSize = 10;
/** Size of the bubble that shows the value. */
export const SliderTipWidth = 180;
export const SliderTipHeight = 23;
/** In units of the slider's value, not in pixels. */
export const SliderDefaultStep = 0.01;
/** Thickness of the track. */
export const LineHeight = 4;
