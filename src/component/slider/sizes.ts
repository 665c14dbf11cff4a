/** Sizes shared by sliders and their marks, in pixels. */
export const SliderBigBallSize = 14;
export const SliderSmallBallSize = 10;
export const SliderTipWidth = 180;
export const SliderTipHeight = 23;
/** In units of the slider's value. */
export const SliderDefaultStep = 0.01;
/** In pixels, as above. */
export const LineHeight = 4;
