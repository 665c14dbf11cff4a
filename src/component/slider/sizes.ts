/** Sizes shared by sliders and their marks, in pixels. */
export const SliderBigBallSize = 14;
export const SliderSmallBallSize = 10;
export const SliderTipWidth = 180;
export const SliderTipHeight = 23;
export const SliderDefaultStep = 0.01;
export const LineHeight = 4;
