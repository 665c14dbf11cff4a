import { Image, type ImageProps } from 'expo-image';

/** A picture that tells nothing beyond the words beside it: screen readers pass it over, also where a browser draws it. */
export const DecorativeImage = (props: Omit<ImageProps, 'accessible' | 'accessibilityLabel' | 'alt'>) => (
  <Image accessible={false} accessibilityLabel="" {...props} />
);
