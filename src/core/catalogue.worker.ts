import { openDatabase } from '../platform/database';
import { serve } from '../platform/thread';
import { CatalogueStore } from './catalogue-store';

// The page that starts the worker names it after the catalogue's table.
serve(openDatabase().then((database) => new CatalogueStore(database, self.name)));
