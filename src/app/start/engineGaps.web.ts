// Loaded before the app: the width and scrolling of its pages, and functions that older browsers lack.
import '@/platform/page/appWidth.web';
import '@/platform/page/scrollBar.web';
import '@/platform/page/scrollFromAnywhere.web';
import './groupBy';
