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

/** Brings what draws sheets, so that the first one opens at once, and also without a connection. */
export const preloadSheets = SheetStack.preload;

/** The place above the pages where sheets appear. Their machinery is loaded with the first sheet. */
export const SheetHost = () => useSheets().length > 0 && <SheetStack.View />;
