interface Size {
  width: number;
  height: number;
}

export interface CropOptions {
  /** Crops the picture to a square. */
  cropping?: boolean;
  compressImageMaxWidth?: number;
  compressImageMaxHeight?: number;
}

/** Calculates the visible part and the size of a resized picture. Never enlarges it. */
export const calculateCrop = (picture: Size, options: CropOptions) => {
  const side = Math.min(picture.width, picture.height);
  const { width, height } = options.cropping ? { width: side, height: side } : picture;
  const { compressImageMaxWidth = width, compressImageMaxHeight = height } = options;
  const scale = Math.min(1, compressImageMaxWidth / width, compressImageMaxHeight / height);
  return {
    part: {
      originX: Math.floor((picture.width - width) / 2),
      originY: Math.floor((picture.height - height) / 2),
      width,
      height,
    },
    size: { width: Math.round(width * scale), height: Math.round(height * scale) },
  };
};
