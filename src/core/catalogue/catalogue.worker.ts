import { openDatabase, openInMemory } from '../../platform/database';
import { serve } from '../../platform/thread';
import { CatalogueStore } from './catalogue-store';

async function openStore(): Promise<CatalogueStore> {
  try {
    // The page that starts the worker names it after the catalogue's table.
    return await CatalogueStore.open(await openDatabase(), self.name, openInMemory);
  } catch (problem) {
    throw new Error(`Storage: Unable to create initial storage tables: ${String(problem)}`, {
      cause: problem,
    });
  }
}

serve(openStore());
