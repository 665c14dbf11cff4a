import { setDependenciesForTests } from '../../src/network/dependency/setDependenciesForTests';
import { measureBotProfits } from './botProfits';
import { measureBotPushes } from './botPushes';
import { measureGridForm } from './gridForm';
import { measureTypedRange } from './typedRange';

// `npm run bench` builds and runs this file in a process of its own. See `measureInNode`.
setDependenciesForTests('http://127.0.0.1');
measureBotPushes();
measureBotProfits();
measureGridForm();
measureTypedRange();
// Ends with the exit code that `printResult` has set.
process.exit();
