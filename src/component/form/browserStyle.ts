import { Platform } from 'react-native';

/** Style of text inputs. Browsers need it for right-to-left pages, and to hide their own focus outline. */
export const browserStyle: object =
  // Browsers scroll focused fields into view. The margin includes the error below the field.
  Platform.OS === 'web' ? { textAlign: 'start', outlineStyle: 'none', scrollMarginBottom: 56 } : {};
