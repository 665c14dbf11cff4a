import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Style of the menus for the settings of an order. They share the width equally, and open wherever they are pressed. */
export const useOrderSettingStyle = () => useStyle(styles).menu;

const styles = createStyles((t) => ({
  menu: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: '0%',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
}));
