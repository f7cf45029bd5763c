package com.tovi.backoffice.photos

import android.content.ContentValues
import android.net.Uri
import android.provider.MediaStore
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.IOException

/** Puts a picture beside the photos of the phone: Android's share sheet leads nowhere there. */
class PhotosModule : Module() {
  private fun add(from: String, name: String, type: String) {
    val store = appContext.reactContext?.contentResolver ?: throw IOException("The app is gone")
    val about = ContentValues()
    about.put(MediaStore.MediaColumns.DISPLAY_NAME, name)
    about.put(MediaStore.MediaColumns.MIME_TYPE, type)
    val place = store.insert(MediaStore.Images.Media.EXTERNAL_CONTENT_URI, about) ?: throw IOException("No place for it")
    try {
      val out = store.openOutputStream(place) ?: throw IOException("The place can't be written")
      out.use { to ->
        val picture = store.openInputStream(Uri.parse(from)) ?: throw IOException("The picture is gone")
        picture.use { it.copyTo(to) }
      }
    } catch (broken: Exception) {
      store.delete(place, null, null) // else an empty picture stays
      throw broken
    }
  }

  override fun definition() = ModuleDefinition {
    Name("Photos")
    AsyncFunction("add") { from: String, name: String, type: String -> add(from, name, type) }
  }
}
