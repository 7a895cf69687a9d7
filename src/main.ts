import { MyApp } from './app/my-app';
import { start } from './app/start';

void start(MyApp);
