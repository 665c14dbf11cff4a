import { Image } from 'expo-image';

export interface PictureProps {
  uri: string;
  side: number;
  /** Behind the picture, and while it is on its way. */
  color: string;
  onError: () => void;
}

/** A round picture beside its name, which says all: screen readers pass it over. */
export const Picture = ({ uri, side, color, onError }: PictureProps) => (
  <Image
    source={uri}
    recyclingKey={uri}
    accessible={false}
    contentFit="contain"
    onError={onError}
    style={{ width: side, height: side, borderRadius: side / 2, backgroundColor: color }}
  />
);
