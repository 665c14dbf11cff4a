import { $st } from '@/base/texts/translate';
import { lazyView } from '@/component/loading/lazyView';
import { toast } from '@/component/toast/toast';
import { discardSheets, useSheets } from './appSheet';

const SheetStack = lazyView(async () => (await import('./SheetStack')).SheetStack, {
  name: 'sheets',
  onFailure: () => {
    toast($st('view_failed'));
    discardSheets();
  },
});

/** Loads the code of sheets in advance, so that the first one opens immediately, even offline. */
export const preloadSheets = SheetStack.preload;

/** Shows sheets above the pages. Its code is loaded with the first sheet. */
export const SheetHost = () => useSheets().length > 0 && <SheetStack.View />;
