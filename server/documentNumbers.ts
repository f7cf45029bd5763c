// Finds stock documents by the number that other services know them by.
import { readIdByOrder } from '../src/core/api/stockDocuments';
import { on, refuse } from './core/router';
import { requisitions } from './requisitions';
import { transfersIn } from './transferIn';
import { transfersOut } from './transfers';

on(readIdByOrder, ({ no }) => {
  for (const documents of [requisitions, transfersOut, transfersIn])
    for (const { id = '', order_no } of documents.all().values())
      if (order_no === no) return documents.find(id).id ?? '';
  return refuse('单据不存在');
});
