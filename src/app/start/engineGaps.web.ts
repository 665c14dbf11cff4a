import '@/platform/page/phoneWidth.web';
import '@/platform/page/scrollBar.web';
import './groupBy';
