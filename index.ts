import './src/app/shell/start/entry';
