import { setDependenciesForTests } from '../../src/network/dependency/setDependenciesForTests';
import { measureBookChanges } from './bookChanges';
import { measureCatalogueRefresh } from './catalogueRefresh';
import { measureTickerMemory } from './tickerMemory';
import { measureTickerPushes } from './tickerPushes';

// `npm run bench` builds and runs this file in a process of its own. See `measureInNode`.
setDependenciesForTests('http://127.0.0.1');
measureTickerMemory();
measureTickerPushes();
measureBookChanges();
await measureCatalogueRefresh();
// Ends with the exit code that `printResult` has set.
process.exit();
