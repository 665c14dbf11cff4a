import '@/platform/page/appWidth.web';
import '@/platform/page/scrollBar.web';
import '@/platform/page/scrollFromAnywhere.web';
import './groupBy';
